import { useQuery } from '@tanstack/react-query';
import { useEffect, useMemo, useState } from 'react';
import type { ChatMessageDto } from '@/contracts/messages';
import { oncePer } from '@/core/once-per';
import { fetchPage } from '@/features/conversations/message-pages.data';
import { saidIn } from '@/features/conversations/previews';
import { chatKeys } from '@/features/messages/chat-keys';
import { mergeBySeq } from '@/features/messages/message-model';
import { useLocale } from '@/i18n/locale';
import { displayText } from '../message/message-texts';
import type { Page } from '../timeline/message-timeline';

/** With so many messages the search goes back no further. */
export const HISTORY_CAP = 2000;
/** The site answers no more messages of one day. */
export const DAY_PAGE_SIZE = 300;

const DAY_FRESH_MS = 60_000;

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
  loading: boolean;
  capped: boolean;
  error: unknown;
};

export type HistoryBuffer = HistoryState & { retry: () => void };

const STARTING: HistoryState = { messages: [], loading: true, capped: false, error: null };

/** The newest part of a conversation, to be searched on the device while more of it comes. */
export function useHistoryBuffer(conversationId: string): HistoryBuffer {
  const [state, setState] = useState(STARTING);
  const [attempt, setAttempt] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt begins anew
  useEffect(() => {
    let cancelled = false;
    const change = (news: Partial<HistoryState>) => {
      if (!cancelled) setState((last) => ({ ...last, ...news }));
    };
    collectHistory((beforeSeq) => fetchPage(conversationId, beforeSeq === undefined ? {} : { beforeSeq }), {
      isCancelled: () => cancelled,
      onPage: (messages) => change({ messages }),
    }).then(
      (collected) => change({ ...collected, loading: false }),
      (error: unknown) => change({ error, loading: false }),
    );
    return () => {
      cancelled = true;
    };
  }, [conversationId, attempt]);

  const retry = () => {
    setState(STARTING);
    setAttempt(attempt + 1);
  };
  return { ...state, retry };
}

/** The messages of one day; without a day nothing is asked. */
export const useDayMessages = (conversationId: string, day: string | null) =>
  useQuery({
    queryKey: chatKeys.messagesOnDate(conversationId, day ?? ''),
    queryFn: () => fetchPage(conversationId, { onDate: day ?? '' }),
    enabled: day !== null,
    staleTime: DAY_FRESH_MS,
    meta: { persist: false },
  });

const shownText = (message: ChatMessageDto): string => saidIn(displayText(message), message.senderType);

/** Makes each text once for as long as the language stays, since every letter typed searches them all again. */
export function useShownText() {
  const locale = useLocale();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the texts depend on the language
  return useMemo(() => oncePer(shownText), [locale]);
}
