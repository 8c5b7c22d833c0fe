/** Within this time nobody has read what a button says that has just come to lie under their finger. */
const SECOND_TAP_MS = 1500;
/** Two taps of one finger are no further apart. */
export const REACH = 24;

export type Place = { pageX: number; pageY: number };

let last: (Place & { button: string; at: number }) | null = null;

/**
 * Whether a tap was meant for another button, which lay here until something changed because of it. A press by a
 * keyboard or a screen reader has no place.
 */
export function isSecondTap(button: string, place?: Partial<Place>): boolean {
  const { pageX = Number.NaN, pageY = Number.NaN } = place ?? {};
  const at = performance.now();
  const isOther = last !== null && last.button !== button && at - last.at < SECOND_TAP_MS;
  if (isOther && Math.hypot(pageX - last!.pageX, pageY - last!.pageY) < REACH) return true;
  last = { pageX, pageY, button, at };
  return false;
}

/** Somebody has scrolled, or sees another screen: whatever they tap from now on is what they mean. */
export function forgetTap() {
  last = null;
}
