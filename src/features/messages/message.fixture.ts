import type { ChatMessageDto } from '@/contracts/messages';

export const ME = 'me';
const OTHER = 'other';

/** A text that somebody else wrote, unless told otherwise. */
export const messageOf = (seq: number, rest: Partial<ChatMessageDto> = {}): ChatMessageDto => ({
  id: `id${seq}`,
  conversationId: 'talk',
  seq,
  senderType: 'user',
  senderId: OTHER,
  senderName: '陈志远',
  kind: 'text',
  content: { text: `m${seq}` },
  generation: null,
  createdAt: '2026-03-09T02:15:30.250Z',
  ...rest,
});
