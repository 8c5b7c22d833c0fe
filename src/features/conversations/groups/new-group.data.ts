import { useQueryClient } from '@tanstack/react-query';
import { NewConversation } from '@/contracts/conversations';
import type { CreateGroupInput, GroupDetail } from '@/contracts/groups';
import { api } from '@/core/http/client';
import { ifThere } from '@/core/http/failures';
import { sessionNow } from '@/core/session/session';
import { isDatedSince } from '@/core/site/site-clock';
import { type LostTry, makeOnce } from '@/core/write/make-once';
import { writeAndTell } from '@/core/write/write';
import { naming } from '@/features/people/members.data';
import { t } from '@/i18n/locale';
import { fetchConversations, refreshConversations } from '../conversations.data';
import { createGroupBody } from './group-rules';
import { addMembers, callOffGroup, readGroup, removeMember, renameGroup } from './groups.data';

const idsIn = ({ members }: GroupDetail): string[] => members.map(({ employeeId }) => employeeId);

/** A try before this one may have called the group off, and lost its answer, too. */
const readIfThere = async (id: string): Promise<GroupDetail | null> => {
  const group = await ifThere(readGroup(id));
  return group?.dissolvedAt ? null : group;
};

/** A group whose members have all joined since, the wanted ones among them. */
async function find({ memberIds }: CreateGroupInput, since: number): Promise<GroupDetail | null> {
  for (const { id, type, lastMessageAt } of await fetchConversations()) {
    if (type !== 'group' || !isDatedSince(lastMessageAt ?? '', since)) continue;
    const group = await readIfThere(id);
    const isNew = group?.members.every(({ joinedAt }) => isDatedSince(joinedAt, since));
    if (group && isNew && memberIds.every((one) => idsIn(group).includes(one))) return group;
  }
  return null;
}

/** A group keeps its owner, who alone may name it and send people away, and never goes without a name again. */
async function change(id: string, before: CreateGroupInput, wanted: CreateGroupInput): Promise<boolean> {
  const group = await readIfThere(id);
  if (!group) return false;
  const [now, { memberIds, name }] = [idsIn(group), wanted];
  // Also whoever came with a change whose answer was lost.
  const removed = now.filter((one) => one !== sessionNow()?.employeeId && !memberIds.includes(one));
  const added = memberIds.filter((one) => !now.includes(one));
  const isRenamed = name !== before.name;
  const canStay = group.isOwner ? !isRenamed || name : !isRenamed && !removed.length;
  if (wanted.ownerId !== before.ownerId || !canStay) {
    await callOffGroup(group);
    return false;
  }
  if (added.length) await addMembers(id, added);
  for (const one of removed) await removeMember(id, one);
  if (isRenamed && name) await renameGroup(id, name);
  return true;
}

const make = async (group: CreateGroupInput) => NewConversation.parse(await api.post('/groups', group));

export const makeGroup = (lost: LostTry<CreateGroupInput>, group: CreateGroupInput) =>
  makeOnce(lost, group, { make, find, change });

/** Creates a group, and gives the way to its conversation. */
export function useCreateGroup(lost: LostTry<CreateGroupInput>) {
  const client = useQueryClient();
  return async (group: CreateGroupInput) => {
    const created = await writeAndTell(naming(makeGroup(lost, createGroupBody(group))), { failed: t('创建失败') });
    if (!created) return null;
    void refreshConversations(client);
    return { kind: 'conversation' as const, id: created.answer.id };
  };
}
