import { useState } from 'react';
import type { RunInputRequestDto } from '@/contracts/runs';
import type { FieldQuestion } from '@/features/composer/composer-rules';
import { tText } from '@/i18n/locale';
import { ANSWER_MAX_CHARS, type RunReply } from './run-writes.data';

type Asked = { request: RunInputRequestDto; answer: (reply: RunReply) => Promise<void> };

/** Lets a question be answered where one writes in its chat. What follows while the answer is on its way is a message. */
export function useFieldQuestion(asked: Asked | null): FieldQuestion | null {
  const [answeredId, setAnsweredId] = useState<string | null>(null);
  if (!asked?.request.allowFreeText || asked.request.id === answeredId) return null;
  const { request, answer } = asked;
  return {
    id: request.id,
    question: tText(request.question),
    maxChars: ANSWER_MAX_CHARS,
    answer: async (text) => {
      setAnsweredId(request.id);
      await answer({ answer: text, skipped: false }).catch((error) => {
        setAnsweredId(null);
        throw error;
      });
    },
  };
}
