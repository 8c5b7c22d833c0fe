import type { ChatMessageDto } from '@/contracts/messages';
import { highestSeq } from '@/features/messages/message-model';
import { NEAR_BOTTOM_PX, showLatestChip } from './list-end';
import type { TimelineRow } from './message-rows';

/** Where in the list the reader is. */
export type ListPlace = {
  near: boolean;
  far: boolean;
  /** The newest message when the reader left the newest end. */
  seenSeq: number | null;
};

export const AT_NEWEST: ListPlace = { near: true, far: false, seenSeq: null };

export function placeAfter(
  last: ListPlace,
  { fromEnd, height }: { fromEnd: number; height: number },
  messages: readonly ChatMessageDto[],
): ListPlace {
  const near = fromEnd < NEAR_BOTTOM_PX;
  const far = showLatestChip({ distance: fromEnd, viewport: height, newCount: 0, detached: false });
  if (near === last.near && far === last.far) return last;
  const seenSeq = last.near ? highestSeq(messages) || null : last.seenSeq;
  return { near, far, seenSeq: near ? null : seenSeq };
}

/** Where the first unread message is, as seen from the rows on screen. */
export type MarkerPlace = 'visible' | 'above' | 'below';

export function markerPlaceIn(rows: readonly TimelineRow[], visibleKeys: readonly string[]): MarkerPlace {
  const marker = rows.findIndex(({ unreadMarker }) => unreadMarker);
  if (marker < 0 || visibleKeys.includes(rows[marker]!.key)) return 'visible';
  const visible = new Set(visibleKeys);
  const firstVisible = rows.findIndex(({ key }) => visible.has(key));
  return marker < firstVisible ? 'above' : 'below';
}
