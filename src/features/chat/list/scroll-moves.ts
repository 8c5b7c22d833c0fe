import type { LegendListRef } from '@legendapp/list/react-native';

export type Row = { key: string };

/** Counts the moves of a list. Whoever scrolls next, a person included, ends what was going on. */
export type Run = { current: number };

export type ListRef = { readonly current: LegendListRef | null };

/** More rows than these never fit on a screen. */
export const SCREENFUL = 12;
/** Rows further away than so many screens are not there yet when a glide passes them. */
const GLIDE_SCREENS = 2.5;
const STILL_FRAMES = 2;
const WAIT_FRAMES = 30;

/** Waits until rows that have just come are measured, but not for ever: a reply may grow all the time. */
export async function standstill(list: ListRef, isReady: () => boolean) {
  let last = 0;
  for (let still = 0, frames = 0; still < STILL_FRAMES && frames < WAIT_FRAMES; frames++) {
    await new Promise(requestAnimationFrame);
    const length = isReady() ? (list.current?.getState().contentLength ?? 0) : 0;
    still = length && length === last ? still + 1 : 0;
    last = length;
  }
}

/** At once: rows that a glide brings into sight may turn out lower than expected, and it would end above the newest. */
export async function scrollToEnd(list: LegendListRef | null, run: Run) {
  const mine = ++run.current;
  // What was sent just now is drawn first, so that this leads past it.
  await new Promise(requestAnimationFrame);
  if (mine === run.current) await list?.scrollToEnd({ animated: false });
}

/** Where a row is led to: the middle of the screen or, when it is too long for that, its beginning to the top. */
function placeOf(list: LegendListRef, index: number): number {
  const { sizeAtIndex, scrollLength } = list.getState();
  return sizeAtIndex(index) > scrollLength ? 0 : 0.5;
}

/** Begins a long row that the list has opened at from its beginning, once it is known how long that is. */
export async function beginRow(list: LegendListRef, index: number) {
  if (placeOf(list, index) === 0) await list.scrollToIndex({ index, animated: false, viewPosition: 0 });
}

export async function scrollToRow(
  list: LegendListRef,
  { key, index }: Row & { index: number },
  animated: boolean,
  run: Run,
) {
  const mine = ++run.current;
  const { positionAtIndex, scroll, scrollLength } = list.getState();
  const way = positionAtIndex(index) - scroll;
  if (animated && Math.abs(way) > GLIDE_SCREENS * scrollLength) {
    const viewOffset = Math.sign(way) * 0.9 * scrollLength;
    await list.scrollToIndex({ index, animated: false, viewPosition: 0.5, viewOffset });
  }
  if (mine === run.current) await list.scrollToIndex({ index, animated, viewPosition: placeOf(list, index) });
  if (mine === run.current) await beginRow(list, index);
  // Pictures around the row may still grow.
  if (mine === run.current) list.anchorVisibleContent({ key });
}
