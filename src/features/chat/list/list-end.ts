import type { ChatMessageDto } from '@/contracts/messages';
import { isNewsTo } from '@/features/messages/message-model';

/** Within this distance from the newest end a list counts as being there. */
export const NEAR_BOTTOM_PX = 120;

/** How many messages of others came after the reader left the newest end. */
export function arrivedSince(
  messages: readonly ChatMessageDto[],
  sinceSeq: number | null,
  myId: string | null,
): number {
  if (sinceSeq === null) return 0;
  return messages.filter((message) => message.seq > sinceSeq && isNewsTo(message, myId)).length;
}

type Place = { distance: number; viewport: number; newCount: number; detached: boolean };

/** Whether to offer the way back to the newest message. */
export const showLatestChip = ({ distance, viewport, newCount, detached }: Place): boolean =>
  detached || distance > Math.max(240, 0.9 * viewport) || (newCount > 0 && distance > NEAR_BOTTOM_PX);
