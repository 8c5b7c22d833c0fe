import { useRef } from 'react';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { joinTranscript } from '../composer-rules';
import { useDrafts } from '../drafts.data';
import { useVoiceInput } from './use-voice-input.data';

/** Speaking into a draft: the words appear behind what was typed, while they are being recognised. */
export function useDictatedDraft(draftKey: string) {
  /** What the draft ends with since the first word. Above it a message that couldn't be sent may come back meanwhile. */
  const spoken = useRef('');
  const write = (transcript: string) =>
    useDrafts.getState().patch(draftKey, ({ text }) => {
      const typed = text.endsWith(spoken.current) ? text.slice(0, text.length - spoken.current.length) : text;
      const joined = joinTranscript(typed, transcript);
      spoken.current = joined.slice(typed.length);
      return { text: joined };
    });
  const { state, level, seconds, start, stop } = useVoiceInput({
    onText: (transcript) => {
      if (transcript) write(transcript);
    },
    onDone: (transcript) => {
      if (transcript.trim()) write(transcript);
      else toast(t('没有识别到语音内容'), 'error');
    },
    onError: (message) => toast(message, 'error'),
  });
  const isActive = state !== 'idle' && state !== 'error';
  const toggle = () => {
    if (isActive) return void stop();
    spoken.current = '';
    void start();
  };
  return { isActive, isFinishing: state === 'finishing', level, seconds, toggle };
}

export type DictatedDraft = ReturnType<typeof useDictatedDraft>;
