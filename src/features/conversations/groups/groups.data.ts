import { type QueryClient, useQuery } from '@tanstack/react-query';
import { z } from 'zod';
import { GroupDetail } from '@/contracts/groups';
import { api, pathId, request } from '@/core/http/client';
import { ifThere } from '@/core/http/failures';
import { fetchAnew } from '@/core/query/fetch-anew';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { makeSo } from '@/core/write/make-so';
import { naming } from '@/features/people/members.data';
import { isNoteIn } from '../conversation-news';
import { forgetConversations, refreshConversations } from '../conversations.data';

export const groupKey = (id: string) => ['group', id] as const;

const groupPath = (id: string): string => `/groups/${pathId(id)}`;

export const readGroup = async (id: string): Promise<GroupDetail> => api.get(groupPath(id), () => GroupDetail);

export const useGroup = (id: string | undefined) =>
  useQuery({
    queryKey: groupKey(id ?? ''),
    queryFn: () => readGroup(id ?? ''),
    enabled: Boolean(id),
  });

/** Fetches anew whatever is kept of the group, the chat's own copy included, and the list that names it. */
export async function refreshGroup(client: QueryClient, id: string): Promise<void> {
  const isOfGroup = (key: readonly unknown[]) => key.includes('group') && key.includes(id);
  await Promise.all([
    fetchAnew(client, { predicate: ({ queryKey }) => isOfGroup(queryKey) }),
    refreshConversations(client),
  ]);
}

/** Fetches the group anew when a note in its conversation tells of a change; not all changes have one. */
export const useGroupEvents = (id: string | undefined): void =>
  useKeptFresh(groupKey(id ?? ''), isNoteIn(id), { oldAfterMs: 0 });

const membersOf = async (id: string) => (await readGroup(id)).members.map(({ employeeId }) => employeeId);

export function addMembers(id: string, memberIds: string[]): Promise<unknown> {
  const areIn = async () => {
    const members = await membersOf(id);
    return memberIds.every((one) => members.includes(one));
  };
  return naming(makeSo(() => api.post(`${groupPath(id)}/members`, { memberIds }), areIn));
}

export const removeMember = (id: string, employeeId: string) =>
  makeSo(
    () => request('DELETE', `${groupPath(id)}/members/${pathId(employeeId)}`),
    async () => !(await membersOf(id)).includes(employeeId),
  );

/** The members read of each new name: it isn't given a second time, also when only the answer was lost. */
export async function renameGroup(id: string, name: string): Promise<void> {
  const isNamed = async () => (await readGroup(id)).name === name;
  await makeSo(async () => (await isNamed()) || api.patch(groupPath(id), { name }), isNamed);
}

export const dissolveGroup = (id: string) =>
  makeSo(
    () => api.post(`${groupPath(id)}/dissolve`),
    async () => (await ifThere(readGroup(id)))?.dissolvedAt !== null,
  );

/** Whoever is out already has left as well. */
const leave = (id: string) =>
  makeSo(
    () => api.post(`${groupPath(id)}/leave`),
    async () => (await ifThere(readGroup(id))) === null,
  );

/** Ends a group, or one's own part in it as far as others own it. */
export const callOffGroup = ({ id, isOwner }: GroupDetail) => (isOwner ? dissolveGroup(id) : leave(id));

const LeaveAnswer = z.object({ newOwnerName: z.string() });

/** Returns who owns the group from now on, when that was the leaver. */
export async function leaveGroup(client: QueryClient, id: string): Promise<string | undefined> {
  const { data } = LeaveAnswer.safeParse(await leave(id));
  forgetConversations(client, [id]);
  return data?.newOwnerName || undefined;
}

/** What was known of a group that the employee no longer belongs to; asking for it again would be refused. */
export const forgetGroup = (client: QueryClient, id: string) => client.removeQueries({ queryKey: groupKey(id) });
