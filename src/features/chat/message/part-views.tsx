import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentType } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { openFile } from '@/core/links/navigation';
import { attachmentsOf, type MessageAttachment } from '@/features/messages/message-model';
import { delegationBriefOf, receiptView, systemNoteText } from '@/features/messages/message-texts';
import { stickerOf } from '@/features/messages/sticker-pictures';
import { StickerImage } from '@/features/messages/stickers';
import { color, radius, space, Text } from '@/ui';
import { actionsOf, hasActions } from './body-rules';
import { MessageBubble } from './message-bubble';
import { DelegationBrief, ReceiptCard, SystemLine } from './message-cards';
import type { AsideName, MessageProps, PartName } from './message-parts';

export const ASIDE_VIEWS: Record<AsideName, ComponentType<MessageProps>> = {
  receipt: Receipt,
  brief: ({ message }) => <DelegationBrief brief={delegationBriefOf(message)!} />,
  note: ({ message }) => <SystemLine text={systemNoteText(message)} />,
};

/** Each stands at its speaker's side by itself. */
export const PART_VIEWS: Record<PartName, ComponentType<MessageProps>> = {
  words: Words,
  sticker: Sticker,
  files: Files,
};

function Receipt({ message, onActions, onOpenReceipt }: MessageProps) {
  const view = receiptView(message);
  const { title, sentence, typeLabel: status } = view;
  const quote = { kind: 'card' as const, refId: message.id, title: title || sentence, status };
  return <ReceiptCard view={view} onOpen={onOpenReceipt} onLongPress={() => onActions(message, { quote })} />;
}

function Words(props: MessageProps) {
  const actions = actionsOf(props.message, props);
  return <MessageBubble {...props} actions={hasActions(actions) ? actions : null} />;
}

function Sticker({ message, mine }: MessageProps) {
  return (
    <View style={[styles.theirs, mine && styles.mine]}>
      <StickerImage sticker={stickerOf(message)!} />
    </View>
  );
}

function Files({ message, mine }: MessageProps) {
  return attachmentsOf(message).map((file) => <FileTile key={file.fileRecordId} file={file} mine={mine} />);
}

function FileTile({ file, mine }: { file: MessageAttachment; mine: boolean }) {
  return (
    <Pressable
      role="button"
      onPress={() => openFile(file.fileRecordId, file.name)}
      style={({ pressed }) => [styles.theirs, styles.file, mine && styles.mine, pressed && styles.pressed]}
    >
      <Ionicons name="document-outline" size={20} color={color.textSecondary} />
      <Text numberOfLines={1} style={styles.fileName}>
        {file.name}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  theirs: { alignSelf: 'flex-start' },
  mine: { alignSelf: 'flex-end' },
  file: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    maxWidth: '86%',
    padding: space.l,
    borderRadius: radius.card,
    backgroundColor: color.surface,
  },
  pressed: { backgroundColor: color.bgHover },
  fileName: { flexShrink: 1 },
});
