import type { ChatMessageDto } from '@/contracts/messages';
import { createListeners } from '@/core/listeners';

/** What was written since the rows were drawn, which goes when they are drawn with it. */
const grown = new WeakMap<ChatMessageDto, ChatMessageDto>();
const changes = createListeners();

export const onGrown = changes.add;

/** A message with all that has been written of it by now. */
export const grownOf = (message: ChatMessageDto): ChatMessageDto => grown.get(message) ?? message;

/** Tells of a longer text only those who show it: a piece of a reply must not draw the whole screen. */
export function grow(message: ChatMessageDto, text: string) {
  if (grownOf(message).content.text === text) return;
  grown.set(message, { ...message, content: { ...message.content, text } });
  changes.call();
}
