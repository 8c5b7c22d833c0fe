import type { ReactNode } from 'react';
import { useDraft } from '@/features/composer/drafts.data';
import { LeftWords } from '@/features/work/form/left-words';

type UnsentWordsProps = {
  draftKey: string;
  /** Stands there when nothing is left. */
  children?: ReactNode;
};

/** The draft of a conversation in which nobody can write any more. */
export function UnsentWords({ draftKey, children }: UnsentWordsProps) {
  const { text } = useDraft(draftKey);
  return text.trim() ? <LeftWords text={text} /> : children;
}
