import { useEffect, useRef } from 'react';
import type { ListRef, Run } from './scroll-moves';

/** How long the height must stay the same: the keyboard changes it with every frame while it moves. */
const RESIZED_AFTER_MS = 60;

type Size = { width: number; height: number };

/**
 * Keeps the lowest row in view when the list's height changes: the keyboard shall push up what somebody reads, not
 * cover it. Only who follows the newest message is taken along by the list itself.
 */
export function useLowestRow(list: ListRef, run: Run) {
  const size = useRef<Size | null>(null);
  /** The lower edge of what was in view before the height began to change. */
  const edge = useRef<number | null>(null);
  const shrunkIn = useRef<number | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  return ({ width, height }: Size) => {
    const before = size.current;
    size.current = { width, height };
    const state = list.current?.getState();
    // Another width gives every row another height.
    if (!state || before?.width !== width || before.height === height || state.isFollowingEnd) return;
    const mine = run.current;
    if (height < before.height) shrunkIn.current = mine;
    // A drag closes the keyboard, and must not be fought. The rows go back only if nobody has moved them since.
    else if (shrunkIn.current !== mine) return;
    if (edge.current === null) edge.current = state.scroll + before.height;
    clearTimeout(timer.current);
    timer.current = setTimeout(() => {
      const offset = Math.max(0, (edge.current ?? 0) - height);
      edge.current = null;
      if (mine === run.current) void list.current?.scrollToOffset({ offset, animated: true });
    }, RESIZED_AFTER_MS);
  };
}
