import { useEffect, useRef, useState } from 'react';
import type { ConversationDto } from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import { useInFront } from '@/core/links/in-front';
import { t } from '@/i18n/locale';
import { announce } from '@/ui';
import { type Heard, hear, toldAloud } from './spoken-news';

/** What comes while a message is still being heard waits, and is summed up. */
const PAUSE_MS = 3000;

type Conversation = { type: ConversationDto['type']; myId: string | null };

/** Lets a screen reader say what comes while the newest messages are in front, each message whole and once. */
export function useSpokenNews(messages: readonly ChatMessageDto[], { type, myId }: Conversation, isOpen: boolean) {
  const listens = useInFront() && isOpen;
  const heard = useRef<Heard | null>(null);
  const [speech] = useState(pacedSpeech);
  useEffect(() => {
    if (!listens) return;
    const { heard: now, news } = hear(messages, heard.current, myId);
    heard.current = now;
    speech.say(news, type);
  }, [listens, messages, type, myId, speech]);
  useEffect(() => (listens ? speech.stop : undefined), [listens, speech]);
}

function pacedSpeech() {
  let waiting: readonly ChatMessageDto[] = [];
  let timer: ReturnType<typeof setTimeout> | undefined;
  const say = (news: readonly ChatMessageDto[], type: Conversation['type']) => {
    waiting = [...waiting, ...news];
    const [first, ...others] = waiting;
    if (timer !== undefined || !first) return;
    announce(others.length ? t('{n} 条新消息', { n: waiting.length }) : toldAloud(first, type));
    waiting = [];
    timer = setTimeout(() => {
      timer = undefined;
      say([], type);
    }, PAUSE_MS);
  };
  /** What waits is said when they come back. */
  const stop = () => {
    clearTimeout(timer);
    timer = undefined;
  };
  return { say, stop };
}
