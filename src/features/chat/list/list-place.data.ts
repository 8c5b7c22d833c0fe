import { useCallback, useEffect, useRef, useState } from 'react';
import { NEAR_BOTTOM_PX } from './list-end';
import type { ListRef, Row } from './scroll-moves';
import { useSteady } from './steady.data';

type ShownWindow = {
  rows: readonly Row[];
  windowEpoch: number;
  attached: boolean;
  onPlace: (fromEnd: number, height: number) => void;
};

/** Follows how far the reader is from the newest end. */
export function useListPlace({ rows, windowEpoch, attached, onPlace }: ShownWindow, list: ListRef, isShown: boolean) {
  // A window that was detached follows its end only once the reader has come there. Otherwise the last page
  // that attaches it would carry the reader off to the newest message.
  const [heldWindow, setHeldWindow] = useState<number | null>(null);
  if (!attached && heldWindow !== windowEpoch) setHeldWindow(windowEpoch);

  // Where nothing can scroll, the list would push its rows out of place to keep them still.
  const [fits, setFits] = useState(true);
  // Only the list itself knows where its end is: a scroll event may tell of rows that have become lower since, and
  // then nothing scrolls any more.
  const fromEnd = useRef(0);
  const reportPlace = () => {
    const state = list.current?.getState();
    if (!isShown || !state?.scrollLength) return;
    fromEnd.current = state.isFollowingEnd ? 0 : state.distanceFromEnd;
    if (attached && heldWindow !== null && fromEnd.current < NEAR_BOTTOM_PX) setHeldWindow(null);
    onPlace(fromEnd.current, state.scrollLength);
    setFits(state.contentLength <= state.scrollLength);
  };
  const reportPlaceSoon = useNextFrame(reportPlace);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what comes in below moves the end away without any scrolling
  useEffect(reportPlaceSoon, [rows, isShown]);
  useEffect(() => list.current?.getState().listen('totalSize', reportPlaceSoon), [list, reportPlaceSoon]);

  return { fits, fromEnd, isHeld: heldWindow === windowEpoch, reportPlace, reportPlaceSoon };
}

/** Returns what runs a function in the next frame, once for all who ask until then. */
function useNextFrame(run: () => void): () => void {
  const latest = useSteady(run);
  const frame = useRef(0);
  useEffect(() => () => cancelAnimationFrame(frame.current), []);
  return useCallback(() => {
    cancelAnimationFrame(frame.current);
    frame.current = requestAnimationFrame(() => latest());
  }, [latest]);
}
