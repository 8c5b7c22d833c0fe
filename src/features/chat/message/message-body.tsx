import { StyleSheet, View } from 'react-native';
import type { ChatMessageDto } from '@/contracts/messages';
import { AssistantAvatar, PersonAvatar, WorkerAvatar } from '@/features/people/avatars';
import { ManagerAvatar } from '@/features/space-kit/manager-avatar';
import { space } from '@/ui';
import { ReadReceiptMark } from '../reads/receipts';
import { isAmongMany, isAmongPeople, isManagers, isWhole, labelIn } from './body-rules';
import { UnknownContent } from './message-cards';
import { asideOf, type MessageProps, partsOf } from './message-parts';
import { ASIDE_VIEWS, PART_VIEWS } from './part-views';
import { SenderLine } from './sender-line';
import { SpaceQuestion } from './space-chat';

export function MessageBody(props: MessageProps) {
  const aside = asideOf(props.message, props);
  if (!aside) return <Said {...props} />;
  const Aside = ASIDE_VIEWS[aside];
  return <Aside {...props} />;
}

/** Something that a person or an assistant said, on the speaker's side. */
function Said(props: MessageProps) {
  const { message, conversationType, mine } = props;
  if (mine) return <Parts {...props} />;
  if (!isAmongPeople(conversationType)) {
    const isNamed = conversationType === 'work' || message.senderType === 'digital_employee';
    return (
      <View style={styles.column}>
        {isNamed && <Sender {...props} withAvatar />}
        <Parts {...props} />
      </View>
    );
  }
  return (
    <View style={styles.row}>
      {isManagers(conversationType, message) ? (
        <ManagerAvatar />
      ) : (
        <SenderAvatar message={message} name={labelIn(conversationType, message)} size={36} />
      )}
      <View style={[styles.column, styles.fill]}>
        <Sender {...props} />
        <Parts {...props} />
        <SpaceQuestion message={message} />
      </View>
    </View>
  );
}

function Sender({ message, conversationType, withAvatar }: MessageProps & { withAvatar?: boolean }) {
  const { senderType, senderId, createdAt } = message;
  const name = labelIn(conversationType, message);
  return (
    <SenderLine
      name={name}
      ai={senderType !== 'user'}
      at={createdAt}
      avatar={withAvatar && <SenderAvatar message={message} name={name} size={20} />}
      personId={isAmongMany(conversationType) && senderType === 'user' ? senderId : null}
    />
  );
}

function SenderAvatar({ message, name, size }: { message: ChatMessageDto; name: string; size: number }) {
  const { senderType, senderId } = message;
  if (senderType === 'user') return <PersonAvatar employeeId={senderId} name={name} size={size} />;
  if (senderType === 'digital_employee') return <WorkerAvatar workerId={senderId} name={name} size={size} />;
  return <AssistantAvatar assistantId={senderId} size={size} />;
}

function Parts(props: MessageProps) {
  const { message, conversationType, mine, cursors } = props;
  const parts = partsOf(message, props);
  return (
    <View style={styles.column}>
      {parts.map((name) => {
        const Part = PART_VIEWS[name];
        return <Part key={name} {...props} />;
      })}
      {!parts.length && isWhole(message) && <UnknownContent mine={mine} />}
      {cursors && parts.length > 0 && (
        <ReadReceiptMark seq={message.seq} cursors={cursors} conversationType={conversationType} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.m },
  column: { gap: space.s },
  fill: { flex: 1 },
});
