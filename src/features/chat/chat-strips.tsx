import { type ComponentType, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ConversationDto } from '@/contracts/conversations';
import type { BatchMessages } from '@/features/cards/batch/batch.data';
import { BatchDraftBar } from '@/features/cards/batch/batch-draft-bar';
import { PendingBar } from '@/features/cards/pending/pending-bar';
import { NeedInputStrip } from '@/features/runs/need-input-strip';
import { useIsAsked } from '@/features/runs/runs.data';

export type StripProps = BatchMessages & {
  conversation: ConversationDto;
  /** There is little height. */
  isLow: boolean;
};

/** In points: a question with its answers, and the bars above it. */
const ROOM = 340;

/**
 * What can stand between the messages and the composer, from top to bottom. Each strip tells by itself whether it
 * has anything to show, and leads to a message with `requestLocate`.
 */
const STRIPS: Record<ConversationDto['type'], ComponentType<StripProps>[]> = {
  assistant: [Pending, BatchDraftBar, Question],
  work: [Question],
  group: [Pending],
  direct: [],
  project: [],
};

export function ChatStrips(props: Omit<StripProps, 'isLow'>) {
  const { id, type } = props.conversation;
  const [isLow, setIsLow] = useState(false);
  // The other strips would leave nothing of its answers.
  const isAlone = useIsAsked(id) && isLow;
  return (
    <>
      {/* As high as all that is above the composer, whatever shows there. */}
      <View onLayout={({ nativeEvent: { layout } }) => setIsLow(layout.height < ROOM)} style={styles.room} />
      {STRIPS[type].map(
        (Strip, index) => (!isAlone || Strip === Question) && <Strip key={index} {...props} isLow={isLow} />,
      )}
    </>
  );
}

// These two don't read the messages, and so are not drawn again with them.

function Pending({ conversation }: StripProps) {
  return <PendingBar conversation={conversation} />;
}

function Question({ conversation, isLow }: StripProps) {
  return <NeedInputStrip conversationId={conversation.id} isLow={isLow} />;
}

const styles = StyleSheet.create({ room: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
