import type { ComponentType } from 'react';
import type { ConversationDto } from '@/contracts/conversations';

export type StripProps = { conversation: ConversationDto };

/**
 * What can stand between the messages and the composer, from top to bottom. Each strip tells by itself whether it
 * has anything to show, and leads to a message with `requestLocate`.
 */
const STRIPS: Record<ConversationDto['type'], ComponentType<StripProps>[]> = {
  assistant: [],
  work: [],
  group: [],
  direct: [],
  project: [],
};

export const ChatStrips = ({ conversation }: StripProps) =>
  STRIPS[conversation.type].map((Strip, index) => <Strip key={index} conversation={conversation} />);
