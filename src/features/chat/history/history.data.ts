import { useQuery } from '@tanstack/react-query';
import { useEffect, useMemo, useState } from 'react';
import type { ChatMessageDto } from '@/contracts/messages';
import { oncePer } from '@/core/once-per';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { isUpdateOf, UPDATE_PACE } from '@/features/conversations/conversation-news';
import { fetchPage } from '@/features/conversations/message-pages.data';
import { saidIn } from '@/features/conversations/previews';
import { chatKeys } from '@/features/messages/chat-keys';
import { catchUpAfter, highestSeq, mergeBySeq } from '@/features/messages/message-model';
import { useLocale } from '@/i18n/locale';
import { displayText } from '../message/message-texts';
import type { Page } from '../timeline/message-timeline';

/** With so many messages the search goes back no further. */
export const HISTORY_CAP = 2000;

export type CollectOptions = {
  cap?: number;
  isCancelled?: () => boolean;
  /** Called with everything so far, whenever more has come. */
  onPage?: (messages: ChatMessageDto[]) => void;
};

/** Gathers messages page by page, from the newest one back. `capped` tells that there are older ones. */
export async function collectHistory(
  fetchBefore: (seq: number | undefined) => Promise<Pick<Page, 'messages' | 'hasMore'>>,
  { cap = HISTORY_CAP, isCancelled = () => false, onPage }: CollectOptions = {},
): Promise<{ messages: ChatMessageDto[]; capped: boolean }> {
  let messages: ChatMessageDto[] = [];
  let hasMore = true;
  while (hasMore && messages.length < cap && !isCancelled()) {
    const page = await fetchBefore(messages[0]?.seq);
    if (isCancelled()) break;
    const joined = mergeBySeq(messages, page.messages);
    // A page that brings nothing new would come again and again.
    if (joined.length === messages.length) return { messages, capped: false };
    messages = joined;
    hasMore = page.hasMore;
    onPage?.(messages);
  }
  return { messages, capped: hasMore && messages.length >= cap };
}

type HistoryState = {
  /** Oldest first. */
  messages: ChatMessageDto[];
  /** The `seq` after which everything is news; null until there is a message. */
  newsAfter: number | null;
  loading: boolean;
  capped: boolean;
  error: unknown;
};

export type HistoryBuffer = Omit<HistoryState, 'newsAfter'> & { retry: () => void };

const STARTING: HistoryState = { messages: [], newsAfter: null, loading: true, capped: false, error: null };

/** The newest part of a conversation, to be searched on the device while more of it comes. */
export function useHistoryBuffer(conversationId: string): HistoryBuffer {
  const [state, setState] = useState(STARTING);
  const [attempt, setAttempt] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt begins anew
  useEffect(() => {
    let cancelled = false;
    const change = (next: (last: HistoryState) => Partial<HistoryState>) => {
      if (!cancelled) setState((last) => ({ ...last, ...next(last) }));
    };
    collectHistory((beforeSeq) => fetchPage(conversationId, beforeSeq === undefined ? {} : { beforeSeq }), {
      isCancelled: () => cancelled,
      onPage: (messages) => change(({ newsAfter }) => ({ messages, newsAfter: newsAfter ?? catchUpAfter(messages) })),
    }).then(
      (collected) => change(() => ({ ...collected, loading: false })),
      (error: unknown) => change(() => ({ error, loading: false })),
    );
    return () => {
      cancelled = true;
    };
  }, [conversationId, attempt]);

  const retry = () => {
    setState(STARTING);
    setAttempt(attempt + 1);
  };
  const { newsAfter, messages, ...rest } = state;
  const news = useNews(conversationId, newsAfter);
  return { ...rest, messages: mergeBySeq(messages, news), retry };
}

const NOTHING: ChatMessageDto[] = [];

/** What has come since the history was read, also while nobody listened. */
function useNews(conversationId: string, after: number | null): ChatMessageDto[] {
  const queryKey = [...chatKeys.messages(conversationId), 'after', after];
  const { data } = useQuery({
    queryKey,
    queryFn: () => fetchAfter(conversationId, after ?? 0),
    enabled: after !== null,
    initialData: NOTHING,
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 0,
    meta: { persist: false },
  });
  useKeptFresh(queryKey, isUpdateOf(conversationId), UPDATE_PACE);
  return data;
}

async function fetchAfter(conversationId: string, seq: number): Promise<ChatMessageDto[]> {
  const { messages, hasMore } = await fetchPage(conversationId, { afterSeq: seq });
  const last = highestSeq(messages);
  return hasMore && last > seq ? [...messages, ...(await fetchAfter(conversationId, last))] : messages;
}

const shownText = (message: ChatMessageDto): string => saidIn(displayText(message), message.senderType);

/** Makes each text once for as long as the language stays, since every letter typed searches them all again. */
export function useShownText() {
  const locale = useLocale();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the texts depend on the language
  return useMemo(() => oncePer(shownText), [locale]);
}
