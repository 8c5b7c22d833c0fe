import { type ComponentType, useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { PROJECT_MANAGER_NAME } from '@/contracts/spaces';
import { CallRecordBubble } from '@/features/calls/chat/call-record-bubble';
import { BusinessCard } from '@/features/cards/business-card';
import type { ShownCard } from '@/features/cards/card-message';
import { AttachmentView } from '@/features/files/media/attachment-view';
import { attachmentsOf } from '@/features/messages/message-model';
import { stickerOf } from '@/features/messages/sticker-pictures';
import { StickerImage } from '@/features/messages/stickers';
import { RunCard } from '@/features/runs/card/run-card';
import { PlanCard } from '@/features/runs/plan/plan-card';
import { plansOf } from '@/features/runs/plan/plan-rules';
import { planCardOf } from '@/features/space-kit/plan-drafts';
import { ProjectPlanCard } from '@/features/space-kit/project-plan-card';
import { t } from '@/i18n/locale';
import { space } from '@/ui';
import { isManagers } from './body-rules';
import { MessageBubble } from './message-bubble';
import { DelegationBrief, ReceiptCard, SystemLine } from './message-cards';
import type { AsideName, MessageProps, PartName } from './message-parts';
import { delegationBriefOf, receiptView, systemNoteText } from './message-texts';
import { SpaceChatContext } from './space-chat';
import { BesideSpeaker } from './speaker';
import { SpokenName } from './spoken-name';

export const ASIDE_VIEWS: Record<AsideName, ComponentType<MessageProps>> = {
  receipt: Receipt,
  call: Call,
  brief: ({ message }) => <DelegationBrief brief={delegationBriefOf(message)!} />,
  note: ({ message }) => <SystemLine text={systemNoteText(message)} />,
};

/** Each stands at its speaker's side by itself. */
export const PART_VIEWS: Record<PartName, ComponentType<MessageProps>> = {
  run: Run,
  card: Card,
  words: MessageBubble,
  sticker: Sticker,
  plans: Plans,
  files: Files,
};

function Receipt({ message, onActions, onOpenReceipt }: MessageProps) {
  const view = receiptView(message);
  const { title, sentence, typeLabel: status } = view;
  const quote = { kind: 'card' as const, refId: message.id, title: title || sentence, status };
  return <ReceiptCard view={view} onOpen={onOpenReceipt} onLongPress={() => onActions(message, { quote })} />;
}

/** Everybody in a space sees what its manager does, and its owner steers it. */
function Run({ message, conversationType }: MessageProps) {
  const space = useContext(SpaceChatContext);
  if (!isManagers(conversationType, message)) return <RunCard message={message} />;
  return <RunCard message={message} workerName={t(PROJECT_MANAGER_NAME)} controls={space?.isOwner ?? false} />;
}

function Call(props: MessageProps) {
  const record = <CallRecordBubble message={props.message} mine={props.mine} />;
  if (!props.mine) return <BesideSpeaker {...props}>{record}</BesideSpeaker>;
  return (
    <View>
      <SpokenName {...props} />
      {record}
    </View>
  );
}

function Card({ message, conversationId, conversationType, onActions }: MessageProps) {
  const plan = conversationType === 'project' ? planCardOf(message.content) : null;
  if (plan) return <ProjectPlanCard {...plan} />;
  const onQuote = (shown: ShownCard) => onActions(message, { quote: { kind: 'card', refId: message.id, ...shown } });
  return <BusinessCard message={message} conversationId={conversationId} onQuote={onQuote} />;
}

function Sticker({ message, mine }: MessageProps) {
  return (
    <View style={[styles.theirs, mine && styles.mine]}>
      <StickerImage sticker={stickerOf(message)!} />
    </View>
  );
}

function Plans({ message }: MessageProps) {
  return plansOf(message).map((plan) => <PlanCard key={plan.planId} {...plan} />);
}

function Files({ message, mine }: MessageProps) {
  return (
    <View style={[styles.files, mine ? styles.mine : styles.theirs]}>
      {attachmentsOf(message).map((attachment) => (
        <AttachmentView key={attachment.fileRecordId} attachment={attachment} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  theirs: { alignSelf: 'flex-start', alignItems: 'flex-start' },
  mine: { alignSelf: 'flex-end', alignItems: 'flex-end' },
  files: { gap: space.s, maxWidth: '100%' },
});
