import type { ReactNode } from 'react';
import { WordsToTake } from '@/core/form/words-to-take';
import { useDraft } from '@/features/composer/drafts.data';

type StrandedDraftProps = {
  draftKey: string;
  /** Stands there when nothing is left. */
  children?: ReactNode;
};

/** The draft of a conversation in which nobody can write any more. */
export function StrandedDraft({ draftKey, children }: StrandedDraftProps) {
  const { text } = useDraft(draftKey);
  return text.trim() ? <WordsToTake text={text} /> : children;
}
