import { useEffect, useEffectEvent, useState } from 'react';
import { NEAR_BOTTOM_PX } from './list-end';
import { type ListRef, type Row, type Run, scrollToEnd, standstill } from './scroll-moves';

/** How long a press may take, with what it unfolds, or a drag that leaves the end. */
const PRESS_MS = 800;

/** Since a press: in which run that was, how far the end was then, and whether it has unfolded something. */
type Kept = { run: number; distance: number; opens: boolean };

type Followed = {
  list: ListRef;
  run: Run;
  rows: readonly Row[];
  fromEnd: { readonly current: number };
  reportPlace: () => void;
  /** New rows take along whoever is at the end. */
  follows: boolean;
};

/**
 * What somebody presses at the end of the list stays under the finger, also above a reply that is being written. What
 * they unfold by that stays there until they go on; whatever else grows, such as a card that was confirmed, is followed.
 */
export function useFolding({ list, run, rows, fromEnd, reportPlace, follows }: Followed) {
  const [kept, setKept] = useState<Kept | null>(null);
  const distanceNow = () => list.current?.getState().distanceFromEnd ?? Infinity;
  const keep = (opens: boolean) => setKept({ run: run.current, distance: distanceNow(), opens });
  const isWithin = (px: number) => distanceNow() <= px;
  const newest = rows.at(-1)?.key;

  const onNewRow = useEffectEvent(() => {
    setKept(null);
    if (kept?.run !== run.current) return;
    if (fromEnd.current <= NEAR_BOTTOM_PX && follows) void scrollToEnd(list.current, run);
    // Otherwise the list would still go to its end.
    else list.current?.anchorVisibleContent();
  });
  const onPressed = useEffectEvent(() => {
    const isLeftAlone = kept?.run === run.current;
    if (isLeftAlone && kept.opens) {
      list.current?.anchorVisibleContent();
      // Only from now on the list no longer means to go to its end.
      return reportPlace();
    }
    setKept(null);
    // A card may be lower in the end than before, and still have grown out of view: it was lower yet for a moment.
    const isFollowing = list.current?.getState().isFollowingEnd;
    if (isLeftAlone && (isFollowing || distanceNow() > kept.distance)) void scrollToEnd(list.current, run);
  });
  useEffect(() => {
    if (!kept) return;
    const timer = setTimeout(() => onPressed(), PRESS_MS);
    return () => clearTimeout(timer);
  }, [kept]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another newest row is what this waits for
  useEffect(() => onNewRow(), [newest]);

  return {
    isKept: kept !== null,
    follows: follows && !kept,
    onPress: () => {
      // What is unfolded goes on being kept, unless the end is in view and may grow by this press.
      if (isWithin(kept?.opens ? 1 : NEAR_BOTTOM_PX)) keep(false);
    },
    /** Also after a slow press, or one by a keyboard or a screen reader, which touches nothing. */
    beforeFold: (opens: boolean) => {
      if (kept || isWithin(NEAR_BOTTOM_PX)) keep(opens);
    },
    onUser: () => {
      // A drag that leaves the end begins as a press, and is kept as long as one.
      if (kept?.opens) setKept(null);
    },
    /** They are led elsewhere, such as to the end, which is to be followed from there on. */
    letGo: () => setKept(null),
  };
}

/**
 * Rows that don't fill the screen stand at its lower edge, and whatever unfolds would push the others up. From then on
 * the room above them stays as it is, until they fill the screen by themselves and nobody sees it go.
 */
export function useRoomAbove(list: ListRef, rows: readonly Row[]) {
  const [height, setHeight] = useState(0);
  const [isGoing, setIsGoing] = useState(false);
  useEffect(() => {
    if (isGoing) void standstill(list, () => true).then(() => setIsGoing(false));
  }, [isGoing, list]);
  return {
    height,
    /** A list that gets shorter at its end moves along by itself; if it made up for that, too, it would leave the end. */
    isGoing,
    keep: () => {
      const oldest = list.current?.anchorVisibleContent({ key: rows[0]?.key, hold: false });
      const { contentLength = 0, scrollLength = 0 } = list.current?.getState() ?? {};
      if (oldest && contentLength <= scrollLength) setHeight(-oldest.offset);
    },
    giveBack: () => {
      const { contentLength, scrollLength, distanceFromEnd } = list.current!.getState();
      if (!height || distanceFromEnd >= 1 || contentLength - height <= scrollLength) return;
      setHeight(0);
      setIsGoing(true);
    },
    /** A list that grows, as when the keyboard goes, has its rows at the lower edge again. */
    onResized: (listHeight: number) => {
      if ((list.current?.getState().contentLength ?? 0) < listHeight) setHeight(0);
    },
  };
}
