import type { ConversationDto } from '@/contracts/conversations';

/** A conversation in which nothing special is set. */
export const conversation = (fields: Partial<ConversationDto> = {}): ConversationDto => ({
  id: 'a',
  type: 'work',
  title: null,
  lastMessageAt: '2026-03-09T08:00:00Z',
  lastMessagePreview: null,
  unread: false,
  unreadCount: 0,
  lastReadSeq: 0,
  pinned: false,
  dissolvedAt: null,
  linkedTaskId: null,
  linkedTaskTitle: null,
  ...fields,
});
