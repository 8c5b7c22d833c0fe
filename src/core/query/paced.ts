/**
 * For events that come in bursts: the first one has its work done at once, and of those within the window after it only
 * the last one, at the end.
 */
export function paced(windowMs: number): (work: () => void) => void {
  let isOpen = false;
  let waiting: (() => void) | null = null;
  const pace = (work: () => void) => {
    if (isOpen) {
      waiting = work;
      return;
    }
    isOpen = true;
    setTimeout(() => {
      isOpen = false;
      const next = waiting;
      waiting = null;
      if (next) pace(next);
    }, windowMs);
    work();
  };
  return pace;
}
