import { type QueryClient, useQuery } from '@tanstack/react-query';
import { z } from 'zod';
import { GroupDetail } from '@/contracts/groups';
import { api, pathId } from '@/core/http/client';
import { isMissing } from '@/core/http/failures';
import { fetchAnew } from '@/core/query/fetch-anew';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { askAgain } from '@/core/write/insist';
import { deleteOnce, postOnce } from '@/core/write/write-once';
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

export const addMembers = (id: string, memberIds: string[]) =>
  naming(postOnce(`${groupPath(id)}/members`, { memberIds }));

export const removeMember = (id: string, employeeId: string) =>
  deleteOnce(`${groupPath(id)}/members/${pathId(employeeId)}`, async () =>
    (await readGroup(id)).members.every((one) => one.employeeId !== employeeId),
  );

/** The members read of each new name. An earlier try may have given it, and only its answer was lost. */
export const renameGroup = (id: string, name: string) =>
  askAgain(async () => {
    if ((await readGroup(id)).name !== name) await api.patch(groupPath(id), { name });
  });

export const dissolveGroup = (id: string) => postOnce(`${groupPath(id)}/dissolve`);

/** Ends a group, or one's own part in it as far as others own it. */
export const callOffGroup = ({ id, isOwner }: GroupDetail) =>
  isOwner ? dissolveGroup(id) : postOnce(`${groupPath(id)}/leave`, {}, isMissing);

const LeaveAnswer = z.object({ newOwnerName: z.string() });

/** Returns who owns the group from now on, when that was the leaver. Whoever is out already has left as well. */
export async function leaveGroup(client: QueryClient, id: string): Promise<string | undefined> {
  const answer = await postOnce(`${groupPath(id)}/leave`).catch((error) => {
    if (!isMissing(error)) throw error;
  });
  const { data } = LeaveAnswer.safeParse(answer);
  forgetConversations(client, [id]);
  return data?.newOwnerName || undefined;
}

/** What was known of a group that the employee no longer belongs to; asking for it again would be refused. */
export const forgetGroup = (client: QueryClient, id: string) => client.removeQueries({ queryKey: groupKey(id) });
