import { z } from 'zod';
import { count, detail, flag, optionalText, orNull, text, textOrNull } from './detail';
import { listOf } from './list-of';
import { MESSAGE_LIMITS } from './message-limits';
import { ChatMessageDto, MessageSenderType } from './messages';
import { dayKey, filledText, trimmedText, uuid } from './primitives';

const face = z.object({ id: z.string(), name: text, avatarFileId: textOrNull });

/** One entry of the conversation list, as its reader sees it. */
export const ConversationDto = z.object({
  id: z.string(),
  // One of another kind shows as what asks the least of it: people write there, each under their name.
  type: z.enum(['assistant', 'group', 'work', 'direct', 'project']).catch('project'),
  title: textOrNull,
  /** The other person of a direct chat. */
  counterpart: detail(
    z
      .object({
        id: z.string(),
        name: text,
        departmentName: textOrNull,
        positionName: optionalText,
        avatarFileId: optionalText,
      })
      .nullable(),
  ),
  lastMessageAt: textOrNull,
  lastMessagePreview: textOrNull,
  lastMessageSenderType: detail(MessageSenderType.nullable()),
  unread: flag,
  unreadCount: count,
  lastReadSeq: count,
  pinned: flag,
  archived: detail(z.boolean()),
  counterpartLastReadSeq: detail(z.number().nullable()),
  /** A few members of a group, for its avatar. */
  memberPreview: detail(listOf(face)),
  dissolvedAt: textOrNull,
  isOwner: detail(z.boolean()),
  /** Set when an automation works in the conversation. */
  automationId: optionalText,
  linkedTaskId: textOrNull,
  linkedTaskTitle: textOrNull,
  /** Work in it is still in progress. */
  active: detail(z.boolean()),
  originConversationId: optionalText,
  /** The enterprise app to which the conversation belongs. */
  app: detail(z.object({ key: z.string(), name: text, workerId: textOrNull, workerName: textOrNull }).nullable()),
});
export type ConversationDto = z.infer<typeof ConversationDto>;

export const ConversationList = listOf(ConversationDto);

/** Of a conversation that has just begun only the id matters; the list brings the rest. */
export const NewConversation = ConversationDto.pick({ id: true });

export const MessageMention = z.discriminatedUnion('type', [
  z.object({ type: z.literal('member'), employeeId: uuid() }),
  z.object({ type: z.literal('my_assistant') }),
  z.object({ type: z.literal('all') }),
]);
export type MessageMention = z.infer<typeof MessageMention>;

export const AttachmentRef = z.object({
  fileRecordId: z.string(),
  name: z.string().min(1).max(255),
  size: z.int().nonnegative(),
});
export type AttachmentRef = z.infer<typeof AttachmentRef>;

export const MessageQuote = z.object({
  kind: z.enum(['message', 'card', 'attachment']),
  refId: z.string(),
  title: z.string(),
  status: z.string().optional(),
  excerpt: z.string().optional(),
});
export type MessageQuote = z.infer<typeof MessageQuote>;

const pageContext = z.object({ route: trimmedText(500), title: trimmedText(200) });

export const StickerRef = z.object({ pack: z.string().min(1).max(40), id: z.string().min(1).max(40) });
export type StickerRef = z.infer<typeof StickerRef>;

export const SendMessageInput = z
  .object({
    text: trimmedText(MESSAGE_LIMITS.text).optional(),
    mentions: z.array(MessageMention).max(MESSAGE_LIMITS.mentions).optional(),
    attachments: z.array(AttachmentRef).max(MESSAGE_LIMITS.attachments).optional(),
    sticker: StickerRef.optional(),
    /** Who or what is to handle the message. */
    pinnedDigitalEmployeeId: uuid().optional(),
    pinnedSkillName: z.string().max(80).optional(),
    /** Where the sender is: a page of an enterprise app, or of the client itself. */
    appPage: pageContext.optional(),
    page: pageContext.optional(),
    quote: MessageQuote.optional(),
  })
  .refine(({ text, attachments, sticker }) => text || attachments?.length || sticker, {
    path: ['text'],
    error: '请输入内容',
  });
export type SendMessageInput = z.infer<typeof SendMessageInput>;

export const MessagePage = z.object({
  messages: listOf(ChatMessageDto),
  /** Older messages exist. */
  hasMore: flag,
  /** Newer messages exist. */
  hasMoreAfter: detail(z.boolean()),
});
export type MessagePage = z.infer<typeof MessagePage>;

export const MessageDayParam = dayKey('日期格式不正确');

export const DeleteConversationsInput = z.object({
  ids: z.array(uuid()).min(1, '请选择要删除的对话').max(100, '一次最多删除 100 个对话'),
});
export type DeleteConversationsInput = z.infer<typeof DeleteConversationsInput>;

/** The site may keep some of them, and says why. */
export const BulkDeleteAnswer = z.object({
  deleted: z.array(z.string()),
  refused: listOf(z.object({ reason: text })).catch([]),
});
export type BulkDeleteAnswer = z.infer<typeof BulkDeleteAnswer>;

/** Counted in code points. */
export const SEARCH_QUERY_MAX = 50;

export const ConversationSearchHit = z.object({
  id: z.string(),
  // Others, such as spaces, aren't searched here.
  type: z.enum(['assistant', 'group', 'work', 'direct']),
  title: textOrNull,
  counterpart: orNull(face),
  memberPreview: detail(listOf(face)),
  lastMessageAt: textOrNull,
  archived: flag,
  dissolvedAt: textOrNull,
  automationId: textOrNull,
});
export type ConversationSearchHit = z.infer<typeof ConversationSearchHit>;

export const ConversationSearchDto = z.object({
  /** As the site searched it: an answer counts only while this is still the reader's normalised query. */
  query: z.string(),
  conversations: listOf(ConversationSearchHit),
  groups: listOf(ConversationSearchHit.extend({ matchedMembers: listOf(z.string()).catch([]) })),
  messages: listOf(
    ConversationSearchHit.extend({
      hitCount: count,
      /** The counting stopped at a limit: there may be more. */
      hitCountCapped: flag,
      messageId: z.string(),
      snippet: text,
      senderType: MessageSenderType,
      senderName: textOrNull,
      createdAt: text,
    }),
  ),
});
export type ConversationSearchDto = z.infer<typeof ConversationSearchDto>;

export const MarkReadInput = z.object({ seq: z.int().nonnegative() });
export type MarkReadInput = z.infer<typeof MarkReadInput>;

/** How far a member has read. */
export const ConversationReadCursor = z.object({
  employeeId: z.string(),
  name: text,
  avatarFileId: textOrNull,
  lastReadSeq: count,
  joinedAt: text,
  /** The conversation's last `seq` when the member joined. */
  joinedSeq: count,
});
export type ConversationReadCursor = z.infer<typeof ConversationReadCursor>;

export const ConversationReadsDto = z.object({ members: listOf(ConversationReadCursor) });
export type ConversationReadsDto = z.infer<typeof ConversationReadsDto>;

export const PolishInput = z.object({ text: z.string().trim().min(10, '内容太短，无需优化').max(MESSAGE_LIMITS.text) });
export type PolishInput = z.infer<typeof PolishInput>;

export const RenameConversationInput = z.object({
  title: filledText(10, '请输入会话名称', '会话名称最多 10 个字'),
});
export type RenameConversationInput = z.infer<typeof RenameConversationInput>;

export const PinConversationInput = z.object({ pinned: z.boolean() });
export type PinConversationInput = z.infer<typeof PinConversationInput>;

export const ArchiveConversationInput = z.object({ archived: z.boolean() });
export type ArchiveConversationInput = z.infer<typeof ArchiveConversationInput>;

/** Which of the employees asked for are online. */
export const PresenceDto = z.object({ online: z.array(z.string()) });
export type PresenceDto = z.infer<typeof PresenceDto>;

/** Null removes the link. */
export const LinkTaskInput = z.object({ taskId: uuid().nullish() });
export type LinkTaskInput = z.infer<typeof LinkTaskInput>;

export const OpenDirectConversationInput = z.object({ employeeId: uuid() });
export type OpenDirectConversationInput = z.infer<typeof OpenDirectConversationInput>;

/** Any member may, while the group exists. */
export const mayMentionEveryone = (
  { type, dissolvedAt }: { type: ConversationDto['type']; dissolvedAt?: string | null },
  employeeId: string | null | undefined,
): boolean => type === 'group' && !dissolvedAt && Boolean(employeeId);

export function normalizeSearchQuery(query: unknown): string {
  if (typeof query !== 'string') return '';
  const characters = Array.from(query.replace(/\s+/g, ' ').trim());
  return characters.slice(0, SEARCH_QUERY_MAX).join('').trim();
}

/** How well a name matches: 0 is equal, 1 begins with the query, 2 holds it. */
export function nameMatchRank(name: string | null | undefined, query: string): 0 | 1 | 2 | null {
  const known = (name ?? '').trim().toLowerCase();
  const wanted = query.trim().toLowerCase();
  if (!known || !wanted) return null;
  if (known === wanted) return 0;
  if (known.startsWith(wanted)) return 1;
  return known.includes(wanted) ? 2 : null;
}

/** Who has read the message and who has not; members who joined after it count as neither. */
export function messageReadReceipt<Cursor extends Pick<ConversationReadCursor, 'joinedSeq' | 'lastReadSeq'>>(
  seq: number,
  members: readonly Cursor[],
): { read: Cursor[]; unread: Cursor[] } {
  const concerned = members.filter(({ joinedSeq }) => joinedSeq < seq);
  return {
    read: concerned.filter(({ lastReadSeq }) => lastReadSeq >= seq),
    unread: concerned.filter(({ lastReadSeq }) => lastReadSeq < seq),
  };
}
