import { useEffect, useEffectEvent, useState } from 'react';
import { NEAR_BOTTOM_PX } from './list-end';
import { type ListRef, type Row, type Run, scrollToEnd } from './scroll-moves';

/** How long what folds may take to be drawn and measured. */
const FOLD_MS = 300;

type Followed = {
  list: ListRef;
  run: Run;
  rows: readonly Row[];
  fromEnd: { readonly current: number };
  /** New rows take along whoever is at the end. */
  follows: boolean;
};

/**
 * What somebody folds or unfolds at the end of the list stays under the finger, also above a reply that is being
 * written: nothing is followed until they go on. Whatever else grows there, such as a card that was confirmed, is.
 */
export function useFolding({ list, run, rows, fromEnd, follows }: Followed) {
  const [kept, setKept] = useState<{ run: number; opens: boolean } | null>(null);
  const distance = () => list.current?.getState().distanceFromEnd ?? Infinity;
  const newest = rows.at(-1)?.key;

  const goOn = useEffectEvent(() => {
    setKept(null);
    if (kept?.run !== run.current) return;
    if (fromEnd.current <= NEAR_BOTTOM_PX && follows) void scrollToEnd(list.current, run);
    // Otherwise the list would still go to its end.
    else list.current?.anchorVisibleContent();
  });
  const onFolded = useEffectEvent(() => {
    if (!kept?.opens) goOn();
    else if (kept.run === run.current) list.current?.anchorVisibleContent();
  });
  useEffect(() => {
    if (!kept) return;
    const timer = setTimeout(() => onFolded(), FOLD_MS);
    return () => clearTimeout(timer);
  }, [kept]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another newest row is what this waits for
  useEffect(() => goOn(), [newest]);

  return {
    isKept: kept !== null,
    follows: follows && !kept,
    beforeFold: (opens: boolean) => {
      if (kept || distance() <= NEAR_BOTTOM_PX) setKept({ run: run.current, opens });
    },
    onUser: () => setKept(null),
    /** What they press next, with the end in view, may let something grow there. */
    onPress: () => {
      if (distance() < 1) setKept(null);
    },
  };
}

/**
 * Rows that don't fill the screen stand at its lower edge, and whatever unfolds would push the others up. From then on
 * the room above them stays as it is, until they fill the screen by themselves and nobody sees it go.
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
