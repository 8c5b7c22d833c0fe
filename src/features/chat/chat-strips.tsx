import type { ComponentType } from 'react';
import type { ConversationDto } from '@/contracts/conversations';
import type { BatchMessages } from '@/features/cards/batch/batch.data';
import { BatchDraftBar } from '@/features/cards/batch/batch-draft-bar';
import { PendingBar } from '@/features/cards/pending/pending-bar';
import { NeedInputStrip } from '@/features/runs/need-input-strip';

export type StripProps = BatchMessages & { conversation: ConversationDto };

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

export const ChatStrips = (props: StripProps) =>
  STRIPS[props.conversation.type].map((Strip, index) => <Strip key={index} {...props} />);

// These two don't read the messages, which change with every piece of a reply, and so are not drawn again with them.

function Pending({ conversation }: StripProps) {
  return <PendingBar conversation={conversation} />;
}

function Question({ conversation }: StripProps) {
  return <NeedInputStrip conversationId={conversation.id} />;
}
