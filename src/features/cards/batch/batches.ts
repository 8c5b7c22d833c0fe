import type { ChatMessageDto } from '@/contracts/messages';
import { cardContentOf } from '../card-message';

const draftIn = (message: ChatMessageDto | undefined): string | null =>
  message?.kind === 'card' && message.senderType === 'assistant' ? cardContentOf(message).draftId : null;

/** The drafts that the assistant has shown last, without anything in between, the newest first. */
export function newestRun(messages: readonly ChatMessageDto[]): string[] {
  const ids: string[] = [];
  let at = messages.findLastIndex((message) => draftIn(message) !== null);
  for (let id = draftIn(messages[at]); id; id = draftIn(messages[at])) {
    ids.push(id);
    at -= 1;
    if (messages[at]?.seq !== messages[at + 1]!.seq - 1) break;
  }
  return [...new Set(ids)];
}

/** Those of a run that can be decided on together, the oldest first; none when there is only one. */
export function latestBatch(run: readonly string[], statusOf: (draftId: string) => string | undefined): string[] {
  const open = run.filter((id) => statusOf(id) === 'draft').reverse();
  return open.length > 1 ? open : [];
}

/** The site confirms no more at once. */
const LOT = 20;

export const lotsOf = (ids: readonly string[]): string[][] =>
  Array.from({ length: Math.ceil(ids.length / LOT) }, (_, index) => ids.slice(index * LOT, (index + 1) * LOT));
