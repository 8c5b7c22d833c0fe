import type { ComponentType } from 'react';
import type { ConversationDto } from '@/contracts/conversations';
import { NeedInputStrip } from '@/features/runs/need-input-strip';

export type StripProps = { conversation: ConversationDto };

/**
 * What can stand between the messages and the composer, from top to bottom. Each strip tells by itself whether it
 * has anything to show, and leads to a message with `requestLocate`.
 */
const STRIPS: Record<ConversationDto['type'], ComponentType<StripProps>[]> = {
  assistant: [Question],
  work: [Question],
  group: [],
  direct: [],
  project: [],
};

export const ChatStrips = ({ conversation }: StripProps) =>
  STRIPS[conversation.type].map((Strip, index) => <Strip key={index} conversation={conversation} />);

function Question({ conversation }: StripProps) {
  return <NeedInputStrip conversationId={conversation.id} />;
}
