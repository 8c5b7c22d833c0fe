import type { ConversationDto } from '@/contracts/conversations';
import { t } from '@/i18n/locale';
import { conversationTitle } from '../titles';

/** The sections that fold, from top to bottom; the assistant stands above them. */
export const SECTION_ORDER = ['direct', 'group', 'work', 'automation', 'archived'] as const;
export type ListSection = (typeof SECTION_ORDER)[number];
export type SectionKey = 'assistant' | ListSection;

export function sectionOf({ type, archived, automationId }: ConversationDto): SectionKey {
  if (type === 'assistant') return 'assistant';
  if (archived) return 'archived';
  if (type === 'direct' || type === 'group') return type;
  return automationId ? 'automation' : 'work';
}

/** Pinned ones first, then the latest; one without a message is new and comes before all others. */
export function sortConversations(list: readonly ConversationDto[]): ConversationDto[] {
  const timed = list.map((conversation) => {
    const { lastMessageAt } = conversation;
    return { conversation, at: lastMessageAt === null ? Number.POSITIVE_INFINITY : Date.parse(lastMessageAt) };
  });
  // Two new ones, or a time that can't be read, give no number: they keep their order.
  timed.sort((a, b) => Number(b.conversation.pinned) - Number(a.conversation.pinned) || b.at - a.at || 0);
  return timed.map(({ conversation }) => conversation);
}

export const matchesFilter = (conversation: ConversationDto, filter: string): boolean =>
  conversationTitle(conversation).toLowerCase().includes(filter.trim().toLowerCase());

export type Sections = Record<ListSection, ConversationDto[]> & { assistant: ConversationDto | null };

export function buildSections(list: readonly ConversationDto[], filter = ''): Sections {
  const assistant = list.find(({ type }) => type === 'assistant') ?? null;
  const sections: Sections = { assistant, direct: [], group: [], work: [], automation: [], archived: [] };
  for (const conversation of sortConversations(list)) {
    const key = sectionOf(conversation);
    if (key !== 'assistant' && (!filter || matchesFilter(conversation, filter))) sections[key].push(conversation);
  }
  return sections;
}

const SECTION_TITLES: Record<ListSection, string> = {
  direct: '同事对话 · {n}',
  group: '群聊 · {n}',
  work: '工作对话 · {n}',
  automation: '自动化 · {n}',
  archived: '已归档 · {n}',
};

export const sectionTitle = (key: ListSection, n: number): string => t(SECTION_TITLES[key], { n });

/** Whether something in the list is unread or waits for the user. */
export const needsAttention = (list: readonly ConversationDto[], pendingIds: ReadonlySet<string>): boolean =>
  list.some(({ id, unread }) => unread || pendingIds.has(id));

export type RowAction = {
  key: 'pin' | 'unpin' | 'read' | 'rename' | 'archive' | 'unarchive' | 'delete';
  label: string;
  destructive?: boolean;
  /** Why the action is refused. */
  disabledReason?: string | null;
};

export function deleteBlockedReason({ type, isOwner, dissolvedAt, active }: ConversationDto): string | null {
  if (type === 'group' && isOwner && !dissolvedAt) return t('群主需先解散群聊');
  if (type === 'work' && active) return t('进行中的工作对话需先停止');
  return null;
}

/** What can be done with a conversation from the list. One that an automation runs can't be put away. */
export function rowActions(conversation: ConversationDto): RowAction[] {
  const { type, pinned, archived, unread, automationId } = conversation;
  const actions: RowAction[] = [];
  if (type === 'assistant') return actions;
  if (!archived) {
    actions.push(pinned ? { key: 'unpin', label: t('取消置顶') } : { key: 'pin', label: t('置顶') });
  }
  if (unread) actions.push({ key: 'read', label: t('标为已读') });
  if (type === 'work') actions.push({ key: 'rename', label: t('重命名') });
  if (automationId) return actions;
  actions.push(archived ? { key: 'unarchive', label: t('取消归档') } : { key: 'archive', label: t('归档') });
  const disabledReason = deleteBlockedReason(conversation);
  actions.push({ key: 'delete', label: t('删除'), destructive: true, disabledReason });
  return actions;
}

export const swipeActions = (conversation: ConversationDto): RowAction[] =>
  rowActions(conversation).filter(({ key }) => key !== 'rename');

/** Counted in characters as people see them, so that an emoji is one. */
export const RENAME_MAX = 10;

export function isValidRename(name: string): boolean {
  const { length } = [...name.trim()];
  return length >= 1 && length <= RENAME_MAX;
}
