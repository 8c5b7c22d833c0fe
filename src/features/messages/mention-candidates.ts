import { type MessageMention, mayMentionEveryone } from '@/contracts/conversations';
import type { GroupDetail } from '@/contracts/groups';
import type { EmployeeSession } from '@/contracts/session';
import { t } from '@/i18n/locale';

/** Someone whom a message can mention; `name` follows the at-sign in the text. */
export type MentionCandidate = {
  type: MessageMention['type'];
  employeeId?: string;
  name: string;
  positionName?: string | null;
};

/** Whom a message in a group can mention: everyone, one's own assistant, each of the others. */
export function mentionCandidates(
  group: GroupDetail | undefined,
  me: EmployeeSession | null | undefined,
): MentionCandidate[] {
  const { members = [], dissolvedAt } = group ?? {};
  const everyone: MentionCandidate = {
    type: 'all',
    name: t('所有人'),
    positionName: t('{n} 人', { n: members.length }),
  };
  const others = members.filter(({ employeeId }) => employeeId !== me?.employeeId);
  return [
    ...(group && mayMentionEveryone({ type: 'group', dissolvedAt }, me?.employeeId) ? [everyone] : []),
    { type: 'my_assistant', name: me?.assistantName || t('我的助理') },
    ...others.map(({ employeeId, name, positionName }) => ({
      type: 'member' as const,
      employeeId,
      name,
      positionName: positionName ?? null,
    })),
  ];
}
