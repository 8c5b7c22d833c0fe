import type { ReactNode } from 'react';
import { useDraft } from '@/features/composer/drafts.data';
import { WordsToTake } from '@/features/work/form/words-to-take';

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
