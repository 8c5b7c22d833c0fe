import type { ViewStyle } from 'react-native';
import type { RunInputRequestDto } from '@/contracts/runs';
import { StrandedText } from '@/features/work/form/stranded-text';

/** Where the words of an answer are kept until they are sent; `asker` is the conversation or the plan that asks. */
export const answerPlace = (asker: string, { id }: Pick<RunInputRequestDto, 'id'>): string => `runs/${asker}/${id}`;

type LeftAnswerProps = { asker: string; waiting: RunInputRequestDto | null; style?: ViewStyle };

/** What somebody was writing when the question was answered elsewhere. */
export const LeftAnswer = ({ asker, waiting, style }: LeftAnswerProps) => (
  <StrandedText
    places={answerPlace(asker, { id: '' })}
    current={waiting && answerPlace(asker, waiting)}
    style={style}
  />
);
