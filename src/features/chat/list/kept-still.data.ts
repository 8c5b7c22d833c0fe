import { useEffect, useRef, useState } from 'react';
import { NEAR_BOTTOM_PX } from './list-end';
import type { ListRef, Row, Run } from './scroll-moves';

const isAtEnd = (list: ListRef): boolean => (list.current?.getState().distanceFromEnd ?? 0) <= NEAR_BOTTOM_PX;

/** How long a press may take, with what it unfolds. */
const PRESS_MS = 800;

/**
 * What somebody unfolds stays under the finger, also at the end of the list: from a press on nothing is followed until
 * the rows change or time has passed.
 */
export function usePress(list: ListRef, run: Run, rows: readonly Row[]) {
  const [pressedAmong, setPressedAmong] = useState<readonly Row[] | null>(null);
  const isRecent = pressedAmong === rows;
  const pressedIn = useRef(0);
  useEffect(() => {
    if (!pressedAmong) return;
    const end = () => {
      // The list would still go to its end, unless the press was the beginning of a drag.
      if (!isAtEnd(list) && pressedIn.current === run.current) list.current?.anchorVisibleContent();
      setPressedAmong(null);
    };
    if (!isRecent) return end();
    const timer = setTimeout(end, PRESS_MS);
    return () => clearTimeout(timer);
  }, [pressedAmong, isRecent, list, run]);
  const onStart = () => {
    pressedIn.current = run.current;
    if (isAtEnd(list)) setPressedAmong(rows);
    // Only watches: the press belongs to what lies below.
    return false;
  };
  return { isRecent: pressedAmong !== null, onStart };
}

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
