import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ChatMessageDto } from '@/contracts/messages';
import { AssistantAvatar } from '@/features/people/avatars/assistant-avatar';
import { PersonAvatar } from '@/features/people/avatars/person-avatar';
import { WorkerAvatar } from '@/features/people/avatars/worker-avatar';
import { ManagerAvatar } from '@/features/space-kit/manager-avatar';
import { space } from '@/ui';
import { isAmongMany, isManagers, labelIn } from './body-rules';
import { actionsOpener, type MessageProps } from './message-parts';
import { SenderLine } from './sender-line';

/** Puts what somebody else brought beside their face, below their name. */
export function BesideSpeaker({ children, ...props }: MessageProps & { children: ReactNode }) {
  const { message, conversationType } = props;
  return (
    <View style={styles.row}>
      {isManagers(conversationType, message) ? (
        <ManagerAvatar />
      ) : (
        <SenderAvatar message={message} name={labelIn(conversationType, message)} size={36} />
      )}
      <View style={styles.column}>
        <Sender {...props} />
        {children}
      </View>
    </View>
  );
}

export function Sender({ withAvatar, ...props }: MessageProps & { withAvatar?: boolean }) {
  const { message, conversationType } = props;
  const { senderType, senderId, createdAt } = message;
  const name = labelIn(conversationType, message);
  return (
    <SenderLine
      name={name}
      ai={senderType !== 'user'}
      onLongPress={senderType === 'user' ? undefined : actionsOpener(props)}
      at={createdAt}
      avatar={withAvatar && <SenderAvatar message={message} name={name} size={20} />}
      personId={isAmongMany(conversationType) && senderType === 'user' ? senderId : null}
    />
  );
}

function SenderAvatar({ message, name, size }: { message: ChatMessageDto; name: string; size: number }) {
  const { senderType, senderId, senderName } = message;
  if (senderType === 'user') return <PersonAvatar employeeId={senderId} name={name} size={size} />;
  // The picture follows from the name as the site has it, the same in every language.
  if (senderType === 'digital_employee')
    return <WorkerAvatar workerId={senderId} name={senderName ?? ''} size={size} />;
  return <AssistantAvatar assistantId={senderId} size={size} />;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.m },
  column: { flex: 1, gap: space.s },
});
