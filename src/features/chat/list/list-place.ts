import type { ChatMessageDto } from '@/contracts/messages';
import { highestSeq, isNewsTo } from '@/features/messages/message-model';

/** Within this distance from the newest end a list counts as being there. */
export const NEAR_BOTTOM_PX = 120;

/** Where in the list the reader is. */
export type ListPlace = {
  near: boolean;
  /** The way back to the newest message is offered. */
  far: boolean;
  /** The newest message when the reader left the newest end, or came from among old ones. */
  seenSeq: number | null;
};

export const AT_NEWEST: ListPlace = { near: true, far: false, seenSeq: null };

type Distance = {
  /** Infinite among old messages, which don't reach up to the newest one. */
  fromEnd: number;
  height: number;
};

export function placeAfter(
  last: ListPlace,
  { fromEnd, height }: Distance,
  messages: readonly ChatMessageDto[],
): ListPlace {
  const near = fromEnd < NEAR_BOTTOM_PX;
  const far = fromEnd > Math.max(240, 0.9 * height);
  const seenSeq = near || fromEnd === Infinity ? null : (last.seenSeq ?? (highestSeq(messages) || null));
  return near === last.near && far === last.far && seenSeq === last.seenSeq ? last : { near, far, seenSeq };
}

/** How many messages of others came after the reader left the newest end. */
export const arrivedSince = (
  messages: readonly ChatMessageDto[],
  { seenSeq }: ListPlace,
  myId: string | null,
): number =>
  seenSeq === null ? 0 : messages.filter((message) => message.seq > seenSeq && isNewsTo(message, myId)).length;
