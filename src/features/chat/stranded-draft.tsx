import type { ReactNode } from 'react';
import { View } from 'react-native';
import { WordsToTake } from '@/core/form/words-to-take';
import { messagesIn, wordsIn } from '@/features/composer/composer-rules';
import { useDraft, useDrafts } from '@/features/composer/drafts.data';
import { useHasUnwritten } from '@/features/composer/voice/dictated-draft.data';
import { StrandedVoice } from '@/features/composer/voice/stranded-voice';

type StrandedDraftProps = {
  draftKey: string;
  /** Stands there when nothing is left. */
  children?: ReactNode;
};

/** The draft of a conversation in which nobody can write any more. */
export function StrandedDraft({ draftKey, children }: StrandedDraftProps) {
  const draft = useDraft(draftKey);
  const files = messagesIn(draft).flatMap(({ attachments }) => attachments.map(({ name }) => name));
  const text = wordsIn(draft) || files.join('\n');
  const hasVoice = useHasUnwritten(draftKey);
  if (!text && !hasVoice) return children;
  return (
    <View>
      {text !== '' && <WordsToTake text={text} onDrop={() => useDrafts.getState().clear(draftKey)} />}
      {hasVoice && <StrandedVoice draftKey={draftKey} />}
    </View>
  );
}
