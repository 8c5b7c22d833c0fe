import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { NEAR_BOTTOM_PX } from './list-end';
import { type ListRef, type Row, type Run, SCREENFUL, scrollToEnd } from './scroll-moves';

/** How long a press may take, with what it unfolds. */
const PRESS_MS = 800;

type Followed = {
  list: ListRef;
  run: Run;
  rows: readonly Row[];
  fromEnd: { readonly current: number };
  /** New rows take along whoever is at the end. */
  follows: boolean;
};

type Press = { run: number; newest: string | undefined; heights: Map<Row, number> };

/**
 * What somebody unfolds stays under the finger, also at the end of the list and above a reply that is being written:
 * from a press on nothing is followed until a new row comes or time has passed, and then only if nothing has unfolded.
 */
export function usePress({ list, run, rows, fromEnd, follows }: Followed) {
  const [press, setPress] = useState<Press | null>(null);
  /** The run in which something has unfolded. */
  const unfoldedIn = useRef<number | null>(null);
  const newest = rows.at(-1)?.key;

  const onPressed = useEffectEvent(({ run: mine, heights }: Press) => {
    setPress(null);
    const state = list.current?.getState();
    // The press may have been the beginning of a drag.
    if (!state || mine !== run.current) return;
    // A row that shows something else, such as more of a reply, has grown by itself.
    const hasUnfolded = rows.some((row) => (state.sizes.get(row.key) ?? 0) > (heights.get(row) ?? Infinity) + 1);
    if (hasUnfolded) {
      unfoldedIn.current = mine;
      list.current?.anchorVisibleContent();
    } else if (state.isFollowingEnd) void scrollToEnd(list.current, run);
  });
  useEffect(() => {
    if (!press) return;
    const timer = setTimeout(() => onPressed(press), PRESS_MS);
    return () => clearTimeout(timer);
  }, [press]);

  const onNewRow = useEffectEvent(() => {
    const isNear = fromEnd.current <= NEAR_BOTTOM_PX;
    // The list would still go to its end, unless the press was the beginning of a drag.
    if (press?.run === run.current && !isNear) list.current?.anchorVisibleContent();
    if (unfoldedIn.current === run.current && isNear && follows) void scrollToEnd(list.current, run);
    setPress(null);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another newest row is what this waits for
  useEffect(() => onNewRow(), [newest]);

  const onStart = () => {
    const state = list.current?.getState();
    if (!state || state.distanceFromEnd > NEAR_BOTTOM_PX) return;
    const heights = rows.slice(-SCREENFUL).map((row) => [row, state.sizes.get(row.key) ?? 0] as const);
    setPress({ run: run.current, newest, heights: new Map(heights) });
  };
  const isRecent = press !== null && press.newest === newest;
  return { isRecent, follows: follows && !isRecent, onStart };
}

/**
 * Rows that don't fill the screen stand at its lower edge, and whatever unfolds would push the others up. From a press
 * on the room above them stays as it is, until they fill the screen by themselves and nobody sees it go.
 */
export function useRoomAbove(list: ListRef, rows: readonly Row[]) {
  const [height, setHeight] = useState(0);
  return {
    height,
    keep: () => {
      const oldest = list.current?.anchorVisibleContent({ key: rows[0]?.key, hold: false });
      const { contentLength = 0, scrollLength = 0 } = list.current?.getState() ?? {};
      if (oldest && contentLength <= scrollLength) setHeight(-oldest.offset);
    },
    giveBack: () => {
      const { contentLength, scrollLength, distanceFromEnd } = list.current!.getState();
      if (distanceFromEnd < 1 && contentLength - height > scrollLength) setHeight(0);
    },
    /** A list that grows, as when the keyboard goes, has its rows at the lower edge again. */
    onResized: (listHeight: number) => {
      if ((list.current?.getState().contentLength ?? 0) < listHeight) setHeight(0);
    },
  };
}
