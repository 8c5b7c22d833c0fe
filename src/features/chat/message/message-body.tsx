import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, View } from 'react-native';
import type { ChatMessageDto } from '@/contracts/messages';
import { openFile } from '@/core/links/navigation';
import { attachmentsOf, type MessageAttachment } from '@/features/messages/message-model';
import { delegationBriefOf, type ReceiptView, receiptView, systemNoteText } from '@/features/messages/message-texts';
import { stickerOf } from '@/features/messages/sticker-pictures';
import { StickerImage } from '@/features/messages/stickers';
import { AssistantAvatar, PersonAvatar, WorkerAvatar } from '@/features/people/avatars';
import { color, radius, space, Text } from '@/ui';
import type { ReadCursors } from '../reads/receipt-rules';
import { ReadReceiptMark } from '../reads/receipts';
import {
  actionsOf,
  bodyKindOf,
  hasActions,
  hasBubble,
  isAmongMany,
  isAmongPeople,
  labelIn,
  type MessageActionSet,
  type RowFacts,
} from './body-rules';
import { MessageBubble } from './message-bubble';
import { DelegationBrief, ReceiptCard, SystemLine } from './message-cards';
import { SenderLine } from './sender-line';
import { SpaceQuestion } from './space-chat';

/** What can be done with a message. */
export type RowEvents = {
  onActions: (message: ChatMessageDto, actions: MessageActionSet) => void;
  onRetry: (messageId: string) => void;
  onLocate: (messageId: string) => void;
  onOpenReceipt: (view: ReceiptView) => void;
};

export type MessageBodyProps = RowFacts &
  RowEvents & {
    message: ChatMessageDto;
    /** How far the others have read, on the one message that tells. */
    cursors?: ReadCursors;
  };

export function MessageBody(props: MessageBodyProps) {
  const { message } = props;
  switch (bodyKindOf(message)) {
    case 'receipt':
      return <Receipt {...props} />;
    case 'brief':
      return <DelegationBrief brief={delegationBriefOf(message)!} />;
    case 'note':
      return <SystemLine text={systemNoteText(message)} />;
    case 'said':
      return <Said {...props} />;
  }
}

function Receipt({ message, onActions, onOpenReceipt }: MessageBodyProps) {
  const view = receiptView(message);
  const { title, sentence, typeLabel: status } = view;
  const quote = { kind: 'card' as const, refId: message.id, title: title || sentence, status };
  return <ReceiptCard view={view} onOpen={onOpenReceipt} onLongPress={() => onActions(message, { quote })} />;
}

/** Something that a person or an assistant said, on the speaker's side. */
function Said(props: MessageBodyProps) {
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
      <SenderAvatar message={message} name={labelIn(conversationType, message)} size={36} />
      <View style={[styles.column, styles.fill]}>
        <Sender {...props} />
        <Parts {...props} />
        <SpaceQuestion message={message} />
      </View>
    </View>
  );
}

function Sender({ message, conversationType, withAvatar }: MessageBodyProps & { withAvatar?: boolean }) {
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

/** The parts of a message, one below the other. Cards, run cards and plans of later features belong here too. */
function Parts(props: MessageBodyProps) {
  const { message, conversationType, mine, retry, cursors } = props;
  const actions = actionsOf(message, props);
  const sticker = stickerOf(message);
  const files = attachmentsOf(message);
  const showsBubble = hasBubble(message, retry);
  return (
    <View style={styles.column}>
      {showsBubble && <MessageBubble {...props} actions={hasActions(actions) ? actions : null} />}
      {sticker && (
        <View style={[styles.sticker, mine && styles.mine]}>
          <StickerImage sticker={sticker} />
        </View>
      )}
      {files.map((file) => (
        <FileTile key={file.fileRecordId} file={file} mine={mine} />
      ))}
      {cursors && (showsBubble || sticker || files.length > 0) && (
        <ReadReceiptMark seq={message.seq} cursors={cursors} conversationType={conversationType} />
      )}
    </View>
  );
}

function FileTile({ file, mine }: { file: MessageAttachment; mine: boolean }) {
  return (
    <Pressable
      role="button"
      onPress={() => openFile(file.fileRecordId, file.name)}
      style={({ pressed }) => [styles.file, mine && styles.mine, pressed && styles.pressed]}
    >
      <Ionicons name="document-outline" size={20} color={color.textSecondary} />
      <Text numberOfLines={1} style={styles.fileName}>
        {file.name}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.m },
  column: { gap: space.s },
  fill: { flex: 1 },
  sticker: { alignSelf: 'flex-start' },
  file: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    maxWidth: '86%',
    padding: space.l,
    borderRadius: radius.card,
    backgroundColor: color.surface,
  },
  mine: { alignSelf: 'flex-end' },
  pressed: { backgroundColor: color.bgHover },
  fileName: { flexShrink: 1 },
});
