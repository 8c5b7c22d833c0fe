import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react';
import { api } from '@/core/http/client';
import { useInFront } from '@/core/links/in-front';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { useConversationRoom } from '@/core/socket/rooms';
import { useServerEvents, useSocketReconnect } from '@/core/socket/socket-hooks';
import { isUpdateOf, UPDATE_PACE } from '@/features/conversations/conversation-news';
import { conversationsKey } from '@/features/conversations/conversations.data';
import { outbox } from '@/features/conversations/sending/own-outbox.data';
import { toast } from '@/ui';
import { ChatEngine } from './chat-engine.data';
import type { ChatMessages, ChatMessagesActions, ChatMessagesOptions, ChatMessagesState } from './chat-messages';

const NO_MESSAGES: ChatMessagesState = {
  messages: [],
  loading: false,
  error: null,
  hasMoreBefore: false,
  loadingEarlier: false,
  pagedBack: false,
  hasMoreAfter: false,
  loadingLater: false,
  isLate: false,
  unseenTail: 0,
  windowEpoch: 0,
  streamingMessage: null,
  firstUnreadSeq: null,
};

const nothing = async () => {};
const NO_ACTIONS: ChatMessagesActions = {
  retry: nothing,
  loadEarlier: nothing,
  loadLater: nothing,
  jumpToLatest: nothing,
  ensureLoaded: async () => false,
  stay: nothing,
  send: nothing,
  stop: nothing,
  regenerate: nothing,
  catchUp: nothing,
  see: nothing,
};

const neverChanges = () => () => {};

/** The messages of one conversation, kept in step with the site while the screen is there. */
export function useChatMessages({ conversationId, myId, lastReadSeq, windows }: ChatMessagesOptions): ChatMessages {
  const client = useQueryClient();
  const watches = useInFront();
  const makeEngine = () =>
    conversationId === null
      ? null
      : new ChatEngine(conversationId, { client, api, outbox, tell: toast }, { myId, lastReadSeq, windows, watches });
  const [engine, setEngine] = useState(makeEngine);
  // Another conversation gets an engine of its own at once, so that nothing of the last one ever shows in it.
  if ((engine?.conversationId ?? null) !== conversationId) setEngine(makeEngine);
  const state = useSyncExternalStore(engine?.subscribe ?? neverChanges, () => engine?.state ?? NO_MESSAGES);

  useLayoutEffect(
    () => engine?.setReader({ myId, lastReadSeq, windows, watches }),
    [engine, myId, lastReadSeq, windows, watches],
  );
  useEffect(() => engine?.open(), [engine]);
  useConversationRoom(conversationId);
  useSocketReconnect(() => void engine?.onConnect());
  useServerEvents((event) => engine?.onEvent(event));
  useKeptFresh(conversationsKey, isUpdateOf(conversationId ?? ''), UPDATE_PACE);

  return { ...state, ...(engine?.actions ?? NO_ACTIONS) };
}
