import { useQueryClient } from '@tanstack/react-query';
import { NewConversation } from '@/contracts/conversations';
import type { CreateGroupInput, GroupDetail } from '@/contracts/groups';
import { api } from '@/core/http/client';
import { writeAndTell } from '@/core/http/write';
import { isDatedSince } from '@/core/site/site-clock';
import { type LostTry, makeOnce } from '@/features/work/make-once';
import { t } from '@/i18n/locale';
import { fetchConversations, refreshConversations } from '../conversations.data';
import { createGroupBody } from './group-rules';
import { addMembers, callOffGroup, readGroup, removeMember, renameGroup } from './groups.data';

const idsIn = ({ members }: GroupDetail): string[] => members.map(({ employeeId }) => employeeId);

/** A group whose members have all joined since, the wanted ones among them. */
async function find({ memberIds }: CreateGroupInput, since: number): Promise<GroupDetail | null> {
  for (const { id, type, lastMessageAt } of await fetchConversations()) {
    if (type !== 'group' || !isDatedSince(lastMessageAt ?? '', since)) continue;
    const group = await readGroup(id);
    const isNew = group.members.every(({ joinedAt }) => isDatedSince(joinedAt, since));
    if (isNew && memberIds.every((one) => idsIn(group).includes(one))) return group;
  }
  return null;
}

/** A group keeps its owner, who alone may name it and send people away, and never goes without a name again. */
async function change(id: string, before: CreateGroupInput, wanted: CreateGroupInput): Promise<boolean> {
  const group = await readGroup(id);
  const [now, { memberIds, name }] = [idsIn(group), wanted];
  const removed = before.memberIds.filter((one) => now.includes(one) && !memberIds.includes(one));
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

/** Creates a group, and gives the way to its conversation. */
export function useCreateGroup(lost: LostTry<CreateGroupInput>) {
  const client = useQueryClient();
  return async (group: CreateGroupInput) => {
    const making = makeOnce(lost, createGroupBody(group), { make, find, change });
    const created = await writeAndTell(making, { failed: t('创建失败') });
    if (!created) return null;
    void refreshConversations(client);
    return { kind: 'conversation' as const, id: created.answer.id };
  };
}
