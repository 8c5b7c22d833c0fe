import {
  PROJECT_STATUS_LABELS,
  type ProjectDetail,
  type ProjectMemberDto,
  type ProjectQuestionDto,
  type ProjectStatus,
} from '@/contracts/spaces';
import { t } from '@/i18n/locale';

/** Whether somebody may steer the project manager AI and confirm stages. */
export const canManage = ({ myRole, isOwner }: Pick<ProjectDetail, 'myRole' | 'isOwner'>): boolean =>
  myRole === 'admin' || isOwner;

export type ManagerState = 'off' | 'paused' | 'busy' | 'online';

/** Keys for `t`. */
export const MANAGER_STATE_LINES: Record<ManagerState, string> = {
  off: '项目经理 AI 未启用',
  paused: '已暂停',
  busy: '正在处理…',
  online: '随时在线',
};

type Managed = { manager: Pick<NonNullable<ProjectDetail['manager']>, 'enabled' | 'status'> | null };

export function managerState({ manager }: Managed, isBusy: boolean): ManagerState {
  if (!manager?.enabled) return 'off';
  if (manager.status === 'paused') return 'paused';
  return isBusy ? 'busy' : 'online';
}

/** What the composer of a space's chat asks for, as a key for `t`. */
export function chatPlaceholder({ status, manager }: Managed & Pick<ProjectDetail, 'status'>): string {
  if (status !== 'active') return '空间不在进行中，无法发送消息';
  return manager?.enabled ? '和项目经理 AI 讨论，或 @ 成员' : '给空间成员发消息';
}

/** A status as it stands inside a sentence, where none has a capital. */
export const statusInSentence = (status: ProjectStatus): string => t(PROJECT_STATUS_LABELS[status]).toLowerCase();

/** Why nothing can be written in a space; null when it can. */
export function readOnlyBanner(status: ProjectStatus): string | null {
  if (status === 'active') return null;
  if (status === 'trashed') return t('该空间在回收站中，恢复后才能继续协作。');
  // The sentence brings a 已 of its own.
  return t('该空间已{status}，内容为只读。', { status: statusInSentence(status).replace(/^已/, '') });
}

export type MemberAction = 'admin' | 'member' | 'remove' | 'leave';

type MemberContext = {
  /** Whether the space is active. */
  active: boolean;
  ownerId: string;
  myId: string | null;
  isAdmin: boolean;
};

/** What can be done with a member of a space. */
export function memberActions(
  { employeeId, role }: Pick<ProjectMemberDto, 'employeeId' | 'role'>,
  { active, ownerId, myId, isAdmin }: MemberContext,
): MemberAction[] {
  if (!active || employeeId === ownerId) return [];
  const isMe = employeeId === myId;
  if (!isAdmin) return isMe ? ['leave'] : [];
  return [role === 'admin' ? 'member' : 'admin', isMe ? 'leave' : 'remove'];
}

/** The questions of the manager that wait for somebody's answer, and the messages that ask them. */
export function myOpenQuestions(questions: readonly ProjectQuestionDto[] | undefined, myId: string | null) {
  const mine = questions?.filter(({ status, askedToId }) => status === 'open' && askedToId === myId) ?? [];
  return {
    questionIds: new Set(mine.map(({ id }) => id)),
    questionMessageIds: new Set(mine.flatMap(({ messageId }) => messageId ?? [])),
  };
}
