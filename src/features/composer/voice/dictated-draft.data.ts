import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { useStore } from 'zustand';
import { ownName } from '@/core/session/session';
import { t } from '@/i18n/locale';
import { confirmAsync, toast } from '@/ui';
import { joinTranscript } from '../composer-rules';
import { getDraft, useDrafts } from '../drafts.data';
import { useUnwritten } from './unwritten.data';
import { joinUnwritten } from './unwritten-sound';
import { VoiceInput, type VoiceListener } from './voice-input';

const confirmGivingUp = () =>
  confirmAsync({
    title: t('放弃录音？'),
    message: t('这段录音将被删除，且无法恢复。'),
    confirm: t('确认放弃'),
    cancel: t('返回'),
    destructive: true,
  });

/** Whether something was said into a draft that still waits to be written down. */
export const useHasUnwritten = (draftKey: string): boolean =>
  useUnwritten((all) => all[ownName(draftKey)] !== undefined);

/** Dictation for as long as the calling view stands. Below another screen nobody sees that the microphone is open. */
function useVoiceInput(listener: VoiceListener): VoiceInput {
  const [input] = useState(() => new VoiceInput());
  const listenerNow = useEffectEvent(() => listener);
  useEffect(() => input.attach(() => listenerNow()), [input]);
  useFocusEffect(useCallback(() => input.stop, [input]));
  return input;
}

/** Speaking into a draft: the words appear behind what was typed, while they are being recognised. */
export function useDictatedDraft(draftKey: string) {
  /** What the draft ends with since the first word. Above it a message that couldn't be sent may come back meanwhile. */
  const spoken = useRef('');
  const isRetry = useRef(false);
  // The site may end the sign-in while somebody speaks.
  const place = useMemo(() => ownName(draftKey), [draftKey]);
  const unwritten = useUnwritten((all) => all[place]);
  const forget = () => useUnwritten.setState({ [place]: undefined });
  const giveUp = async () => {
    if (await confirmGivingUp()) forget();
  };
  const write = (transcript: string) =>
    useDrafts.getState().patch(draftKey, ({ text }) => {
      const typed = text.endsWith(spoken.current) ? text.slice(0, text.length - spoken.current.length) : text;
      const joined = joinTranscript(typed, transcript);
      spoken.current = joined.slice(typed.length);
      return { text: joined };
    });
  const input = useVoiceInput({
    onText: (transcript) => {
      if (transcript) write(transcript);
    },
    onDone: (transcript) => {
      if (isRetry.current) forget();
      if (transcript.trim()) write(transcript);
      else toast(t('没有识别到语音内容'), 'error');
    },
    onError: (message) => toast(message, 'error'),
    onUnwritten: (latest) => {
      const isNext = unwritten && !isRetry.current;
      useUnwritten.setState({ [place]: isNext ? joinUnwritten(unwritten, latest) : latest });
    },
  });
  const { state, level, seconds } = useStore(input.status);
  const retry = () => {
    if (!unwritten) return;
    isRetry.current = true;
    // Whoever has gone on writing since keeps what stands there.
    const isUnchanged = getDraft(draftKey).text.endsWith(unwritten.shown);
    const next = isUnchanged ? unwritten : { ...unwritten, certain: '', shown: '' };
    spoken.current = next.shown;
    input.resume(next);
  };
  const isActive = state !== 'idle' && state !== 'error';
  const toggle = () => {
    if (state === 'finishing') return input.putAside();
    if (isActive) return input.stop();
    spoken.current = '';
    isRetry.current = false;
    void input.start();
  };
  const left = unwritten && !isActive ? { retry, giveUp } : null;
  return { isActive, isFinishing: state === 'finishing', level, seconds, toggle, left };
}

export type DictatedDraft = ReturnType<typeof useDictatedDraft>;
