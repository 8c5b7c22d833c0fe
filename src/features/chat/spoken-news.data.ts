import { useEffect, useRef, useState } from 'react';
import type { ConversationDto } from '@/contracts/conversations';
import { useInFront } from '@/core/links/in-front';
import { t } from '@/i18n/locale';
import { announce } from '@/ui';
import { type Heard, hear, toldAloud } from './spoken-news';
import type { ChatMessagesState } from './timeline/chat-messages';

/** What comes while a message is still being heard waits, and is summed up. */
const PAUSE_MS = 3000;

type Conversation = { type: ConversationDto['type']; myId: string | null };
type Shown = Pick<ChatMessagesState, 'messages' | 'loading' | 'hasMoreAfter' | 'unseenTail'>;

/**
 * Lets a screen reader say what comes while a chat is in front, each message whole and once. Of what comes while old
 * messages show, only the number is known.
 */
export function useSpokenNews(shown: Shown, { type, myId }: Conversation) {
  const { messages, loading, hasMoreAfter, unseenTail } = shown;
  const listens = useInFront() && !loading;
  const heard = useRef<Heard | null>(null);
  const counted = useRef(0);
  const [speech] = useState(pacedSpeech);
  useEffect(() => {
    if (!listens) return;
    const uncounted = Math.max(0, unseenTail - counted.current);
    counted.current = unseenTail;
    if (hasMoreAfter) return speech.say(Array.from({ length: uncounted }, () => () => countOf(1)));
    const { heard: now, news } = hear(messages, heard.current, myId);
    heard.current = now;
    speech.say(news.map((message) => () => toldAloud(message, type)));
  }, [listens, messages, hasMoreAfter, unseenTail, type, myId, speech]);
  useEffect(() => (listens ? speech.stop : undefined), [listens, speech]);
}

const countOf = (n: number): string => t('{n} 条新消息', { n });

function pacedSpeech() {
  let waiting: readonly (() => string)[] = [];
  let timer: ReturnType<typeof setTimeout> | undefined;
  const say = (news: readonly (() => string)[]) => {
    waiting = [...waiting, ...news];
    const [first, ...others] = waiting;
    if (timer !== undefined || !first) return;
    announce(others.length ? countOf(waiting.length) : first());
    waiting = [];
    timer = setTimeout(() => {
      timer = undefined;
      say([]);
    }, PAUSE_MS);
  };
  /** What waits is said when they come back. */
  const stop = () => {
    clearTimeout(timer);
    timer = undefined;
  };
  return { say, stop };
}
