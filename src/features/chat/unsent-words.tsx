import type { ReactNode } from 'react';
import { useDraft } from '@/features/composer/drafts.data';
import { UnsentText } from '@/features/work/form/unsent-text';

type UnsentWordsProps = {
  draftKey: string;
  /** Stands there when nothing is left. */
  children?: ReactNode;
};

/** The draft of a conversation in which nobody can write any more. */
export function UnsentWords({ draftKey, children }: UnsentWordsProps) {
  const { text } = useDraft(draftKey);
  return text.trim() ? <UnsentText text={text} /> : children;
}
