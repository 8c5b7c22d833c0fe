import { StyleSheet } from 'react-native';
import { space } from '@/ui';
import { NeedInputPrompt } from './need-input-prompt';
import { useConversationRuns } from './runs.data';
import { StrandedAnswer } from './stranded-answer';

type NeedInputStripProps = { conversationId: string; isLow: boolean; onHeight: (height: number) => void };

/** The question that a run of the conversation waits on. */
export function NeedInputStrip({ conversationId, isLow, onHeight }: NeedInputStripProps) {
  const { waiting, answer } = useConversationRuns(conversationId);
  return (
    <>
      <StrandedAnswer asker={conversationId} waiting={waiting} style={styles.left} />
      {waiting && (
        <NeedInputPrompt
          key={waiting.id}
          asker={conversationId}
          request={waiting}
          isLow={isLow}
          onHeight={onHeight}
          onAnswer={(reply) => answer(waiting, reply)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({ left: { marginHorizontal: space.l, marginVertical: space.s } });
