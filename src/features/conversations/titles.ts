import type { ConversationDto } from '@/contracts/conversations';
import type { EmployeeSession } from '@/contracts/session';
import { assistantDisplayName, displaySenderName, isDefaultName } from '@/features/messages/assistant-name';
import { kindName } from '@/features/messages/kind-name';

/** Stands in paths for a work conversation that begins with its first message. */
export const NEW_WORK_DRAFT_ID = 'new-work';

/** Titles that the site gave; people's own words are never translated. */
const isBuiltIn = (title: string): boolean => title === '新工作对话' || title === '新群聊' || isDefaultName(title);

/** What people called it; empty while it has the site's own title. */
export const ownTitle = (title: string | null | undefined): string => (title && !isBuiltIn(title) ? title : '');

export function displayTitle(title: string): string;
export function displayTitle(title: string | null | undefined): string | null;
export function displayTitle(title: string | null | undefined): string | null {
  if (title == null) return null;
  return isBuiltIn(title) ? displaySenderName(title) : title;
}

const UNTITLED: Record<Exclude<ConversationDto['type'], 'direct'>, string> = {
  work: '新工作对话',
  group: '群聊',
  project: '协同',
  assistant: '我的助理',
};

type Titled = Pick<ConversationDto, 'type' | 'title'> & { counterpart?: { name: string } | null };

/** The title in the list. Without a session the assistant goes by its conversation's title. */
export function conversationTitle({ type, title, counterpart }: Titled, session?: EmployeeSession | null): string {
  if (type === 'direct') return counterpart?.name || title || '';
  if (type === 'assistant' && session) return assistantDisplayName(session);
  return displayTitle(title) || kindName(UNTITLED[type]);
}
