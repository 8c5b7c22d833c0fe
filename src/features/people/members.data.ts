import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { listOf } from '@/contracts/list-of';
import { DirectoryMember } from '@/contracts/people';
import type { ServerEvent } from '@/contracts/realtime';
import { api } from '@/core/http/client';
import { isRefused } from '@/core/http/failures';
import { fetchAnew } from '@/core/query/fetch-anew';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { queryClient } from '@/core/query/query-client';
import { useServerEvents } from '@/core/socket/socket-hooks';
import { PERSON_STATUS_KEY, refreshPersonStatus, useInactiveEmployees } from './person-status.data';

export const membersKey = ['directory', 'members'] as const;

/** The enterprise's directory, whoever names or chooses people. */
export const useDirectoryMembers = (enabled = true) =>
  useQuery({
    queryKey: membersKey,
    queryFn: () => api.get('/directory/members', () => listOf(DirectoryMember)),
    staleTime: 300_000,
    enabled,
  });

/**
 * The directory for a screen on which these people turn up. Whoever isn't in it may have joined since it was read: it is read
 * anew for them, and nobody is `missing` before that.
 */
export function useDirectoryWith(ids: readonly (string | null | undefined)[], enabled = true) {
  const client = useQueryClient();
  const directory = useDirectoryMembers(enabled);
  const { data: members, dataUpdatedAt } = directory;
  const unlisted = ids.filter((id) => id && !members?.some((member) => member.id === id));
  const name = unlisted.join();
  const [sought, setSought] = useState({ name, at: Date.now() });
  if (sought.name !== name) setSought({ name, at: Date.now() });
  const isOld = members !== undefined && name !== '' && dataUpdatedAt < sought.at;
  useEffect(() => {
    if (isOld) void fetchAnew(client, { queryKey: membersKey });
  }, [isOld, client]);
  return { directory, missing: members && !isOld ? unlisted : [] };
}

/** The colleagues that the employee can choose. Those who are `chosen` can be taken out, also once they have left. */
export const pickableMembers = (
  members: DirectoryMember[] | undefined,
  ownId: string | undefined,
  chosen: readonly (string | null)[] = [],
): DirectoryMember[] =>
  members?.filter(({ id, status }) => (status === 'active' || chosen.includes(id)) && id !== ownId) ?? [];

export function filterMembers<Member extends Omit<DirectoryMember, 'status'>>(
  members: Member[],
  query: string,
): Member[] {
  const wanted = query.trim().toLowerCase();
  if (!wanted) return members;
  return members.filter(({ name, departmentName, positionName }) =>
    `${name}${departmentName ?? ''}${positionName ?? ''}`.toLowerCase().includes(wanted),
  );
}

/** Those whom somebody looks for. Where nobody fits, a new colleague may have come since the directory was read. */
export function useFoundMembers<Member extends Omit<DirectoryMember, 'status'>>(members: Member[], query: string) {
  const found = filterMembers(members, query);
  useAnewFor(found.length === 0 && query.trim() !== '');
  return found;
}

/** Has a directory that offers nobody read anew, unless it is being read for the first time. */
export function useAnewFor(isNobody: boolean) {
  const client = useQueryClient();
  useEffect(() => {
    if (isNobody && client.getQueryData(membersKey)) void fetchAnew(client, { queryKey: membersKey });
  }, [isNobody, client]);
}

/** Passes on a write that names colleagues. Where it is refused, one of them may have left since the directory was read. */
export function naming<Answer>(write: Promise<Answer>): Promise<Answer> {
  write.catch((error) => {
    if (!isRefused(error)) return;
    void fetchAnew(queryClient, { queryKey: membersKey });
    void refreshPersonStatus(queryClient);
  });
  return write;
}

/** Keeps up with who has left. Whoever writes again has come back, and can be answered at once. */
export function usePeopleNews(): void {
  const client = useQueryClient();
  const inactive = useInactiveEmployees();
  const isReturn = (event: ServerEvent) =>
    event.type === 'conversation.message.created' && inactive.has(event.message.senderId ?? '');
  useKeptFresh(PERSON_STATUS_KEY, isReturn);
  useServerEvents((event) => {
    if (isReturn(event)) void fetchAnew(client, { queryKey: membersKey });
  });
}
