import { useNavigation } from 'expo-router';
import { useEffect, useRef } from 'react';
import type { ChatMessageDto } from '@/contracts/messages';
import { openConversation } from '@/core/links/navigation';
import { highestSeq, planRefOf } from '@/features/messages/message-model';

/** The replies after `baseline` that handed the work on to a conversation of its own, which they name. */
const handedOn = (messages: readonly ChatMessageDto[], baseline: number) =>
  messages.flatMap((message) => {
    const isReply = message.senderType === 'assistant' && message.generation?.status === 'complete';
    const threadId = planRefOf(message)?.threadConversationId;
    return isReply && message.seq > baseline && threadId ? { id: message.id, threadId } : [];
  });

/** Opens the conversation into which the assistant takes the work while the reader watches. */
export function usePlanFollow(messages: readonly ChatMessageDto[], watching: boolean): void {
  const baseline = useRef<number | null>(null);
  const followed = useRef(new Set<string>());
  const navigation = useNavigation();
  useEffect(() => {
    if (!watching) return;
    if (baseline.current === null) baseline.current = highestSeq(messages);
    const next = handedOn(messages, baseline.current).find(({ id }) => !followed.current.has(id));
    if (!next) return;
    followed.current.add(next.id);
    // Nobody is taken away from another screen.
    if (navigation.isFocused()) openConversation(next.threadId);
  }, [messages, watching, navigation]);
}
