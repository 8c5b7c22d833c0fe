import { useRef } from 'react';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { joinTranscript } from '../composer-rules';
import { getDraft, useDrafts } from '../drafts.data';
import { useVoiceInput } from './use-voice-input.data';

/** Speaking into a draft: the words appear behind what was typed, while they are being recognised. */
export function useDictatedDraft(draftKey: string) {
  /** What stood in the draft before the first word. */
  const typed = useRef<string | null>(null);
  const write = (transcript: string) => {
    typed.current ??= getDraft(draftKey).text;
    useDrafts.getState().patch(draftKey, { text: joinTranscript(typed.current, transcript) });
  };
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
    typed.current = null;
    void start();
  };
  return { isActive, isFinishing: state === 'finishing', level, seconds, toggle };
}

export type DictatedDraft = ReturnType<typeof useDictatedDraft>;
