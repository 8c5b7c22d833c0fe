import { type ComponentType, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ConversationDto } from '@/contracts/conversations';
import type { BatchMessages } from '@/features/cards/batch/batch.data';
import { BatchDraftBar } from '@/features/cards/batch/batch-draft-bar';
import { PendingBar } from '@/features/cards/pending/pending-bar';
import { NeedInputStrip } from '@/features/runs/need-input-strip';
import { useIsAsked } from '@/features/runs/runs.data';
import { useWindowOnScreen } from '@/ui';

export type StripProps = BatchMessages & {
  conversation: ConversationDto;
  /** There is little height for a question. */
  isLow: boolean;
  /** Tells how much a question needs. */
  onHeight: (height: number) => void;
};

/** The share of all the room above the composer that a question takes at most, as long as anything else shows there. */
const SHARE = 0.7;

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

export function ChatStrips(props: Omit<StripProps, 'isLow' | 'onHeight'>) {
  const { id, type } = props.conversation;
  const [room, setRoom] = useState(0);
  const [needed, setNeeded] = useState(0);
  const isLow = useIsAsked(id) && needed > SHARE * room;
  // The others give way to the offered answers, but close no list that somebody has opened from there.
  const [giveWay, setGiveWay] = useState(isLow);
  if (!useWindowOnScreen() && giveWay !== isLow) setGiveWay(isLow);
  return (
    <>
      {/* As high as all that is above the composer, whatever shows there. */}
      <View onLayout={({ nativeEvent: { layout } }) => setRoom(layout.height)} style={styles.room} />
      {STRIPS[type].map(
        (Strip, index) =>
          (!giveWay || Strip === Question) && <Strip key={index} {...props} isLow={isLow} onHeight={setNeeded} />,
      )}
    </>
  );
}

// These two don't read the messages, and so are not drawn again with them.

function Pending({ conversation }: StripProps) {
  return <PendingBar conversation={conversation} />;
}

function Question({ conversation, isLow, onHeight }: StripProps) {
  return <NeedInputStrip conversationId={conversation.id} isLow={isLow} onHeight={onHeight} />;
}

const styles = StyleSheet.create({ room: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
