import type { ConversationDto } from '@/contracts/conversations';
import type { GroupDetail } from '@/contracts/groups';
import type { InactiveEmployees } from '@/contracts/people';
import { displayTitle } from '@/features/conversations/titles';
import { assistantDisplayName } from '@/features/messages/assistant-name';
import { kindName } from '@/features/messages/kind-name';
import { t } from '@/i18n/locale';
import { inOneLine } from '@/ui';

type PersonStatus = InactiveEmployees['items'][number]['status'];

export type HeaderFacts = {
  title: string;
  subtitle: string | null;
  dissolved: boolean;
  /** The line that links a work conversation to a task. */
  linkLabel: string | null;
  /** In a direct chat: why the other person can no longer answer, or else whether they are online. */
  status?: PersonStatus;
  online?: boolean;
};

export type CallControl = {
  /** Why no call can be started, as a Chinese source text. */
  blocked: string | null;
  /** The group call that is going on. */
  live: { kind: 'inCall' } | { kind: 'join'; count: number } | null;
  onPress: () => void;
};

type HeaderOptions = {
  conversation: ConversationDto | null | undefined;
  isNewWork: boolean;
  myName: string;
  assistantName?: string | null;
  group?: GroupDetail | null;
  counterpartOnline?: boolean;
  counterpartStatus?: PersonStatus | null;
  groupOnline?: number;
};

const membersLine = (n: number, online?: number): string =>
  online === undefined ? t('{n} 名成员', { n }) : t('{n} 名成员 · {k} 人在线', { n, k: online });

/** What stands above a conversation. */
export function headerFacts(options: HeaderOptions): HeaderFacts {
  const { conversation, isNewWork } = options;
  const plain = { title: '', subtitle: null, dissolved: false, linkLabel: null };
  if (isNewWork) return { ...plain, title: t('新工作对话'), subtitle: t('工作对话') };
  if (!conversation) return plain;
  return {
    ...plain,
    dissolved: Boolean(conversation.dissolvedAt),
    ...factsByType[conversation.type](conversation, options),
  };
}

type FactsOf = (conversation: ConversationDto, options: HeaderOptions) => Partial<HeaderFacts>;

const factsByType: Record<ConversationDto['type'], FactsOf> = {
  assistant: (_, { assistantName = null, myName }) => {
    const title = assistantDisplayName({ assistantName, name: myName });
    const kind = t('我的助理');
    return { title, subtitle: title === kind ? null : kind };
  },
  group: ({ title }, { group, groupOnline }) => ({
    title: displayTitle(title) || kindName('群聊'),
    subtitle: group ? membersLine(group.members.length, groupOnline) : kindName('群聊'),
  }),
  direct: ({ counterpart, title }, { counterpartStatus, counterpartOnline }) => ({
    title: counterpart?.name || displayTitle(title) || '',
    subtitle: inOneLine(counterpart?.departmentName, counterpart?.positionName) || null,
    ...(counterpartStatus ? { status: counterpartStatus } : { online: counterpartOnline }),
  }),
  work: ({ title, linkedTaskTitle }) => ({
    title: displayTitle(title) || t('新工作对话'),
    linkLabel: linkedTaskTitle ? t('关联任务：{title}', { title: linkedTaskTitle }) : t('关联任务'),
  }),
  project: ({ title }) => ({ title: displayTitle(title) || t('协同'), subtitle: t('协同') }),
};
