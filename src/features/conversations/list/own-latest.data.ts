import { useSyncExternalStore } from 'react';
import type { ConversationDto } from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import { attachmentsOf } from '@/features/messages/message-model';
import { isAfter } from '../conversations.data';
import { outbox } from '../sending/own-outbox.data';

const nothing = () => () => {};

/** The list with what one has just said, of which the site tells it seconds later. */
export function useWithOwnLatest(list: ConversationDto[], { told }: { told: boolean }): ConversationDto[] {
  const latest = useSyncExternalStore(told ? outbox.subscribe : nothing, () => outbox.latest);
  return withOwnLatest(list, latest);
}

export const withOwnLatest = (
  list: ConversationDto[],
  latest: ReadonlyMap<string, ChatMessageDto>,
): ConversationDto[] =>
  list.map((entry) => {
    const message = latest.get(entry.id);
    const isNews = message && (!entry.lastMessageAt || isAfter(message.createdAt, entry.lastMessageAt));
    return isNews ? { ...entry, ...lastly(message) } : entry;
  });

function lastly(message: ChatMessageDto): Partial<ConversationDto> {
  const [file] = attachmentsOf(message);
  const preview = message.content.text || (file && `[文件] ${file.name}`);
  return { lastMessageAt: message.createdAt, lastMessagePreview: preview, lastMessageSenderType: 'user' };
}
