import { View, type ViewStyle } from 'react-native';
import type { RunInputRequestDto } from '@/contracts/runs';
import { UnsentText } from '@/features/work/form/unsent-text';
import { useStrandedText } from '@/features/work/form/unsent-text.data';

/** Where the words of an answer are kept until they are sent; `asker` is the conversation or the plan that asks. */
export const answerPlace = (asker: string, { id }: Pick<RunInputRequestDto, 'id'>): string => `runs/${asker}/${id}`;

type LeftAnswerProps = { asker: string; waiting: RunInputRequestDto | null; style?: ViewStyle };

/** What somebody was writing when the question was answered elsewhere. */
export function LeftAnswer({ asker, waiting, style }: LeftAnswerProps) {
  const [text, drop] = useStrandedText(answerPlace(asker, { id: '' }), waiting && answerPlace(asker, waiting));
  if (!text.trim()) return null;
  return (
    <View style={style}>
      <UnsentText text={text} onDrop={drop} />
    </View>
  );
}
