import { useQuery } from '@tanstack/react-query';
import { listOf } from '@/contracts/list-of';
import { DirectoryMember } from '@/contracts/people';
import { api } from '@/core/http/client';

const Directory = listOf(DirectoryMember);

export const membersKey = ['directory', 'members'] as const;

/** The enterprise's directory, whoever names or chooses people. */
export const useDirectoryMembers = (enabled = true) =>
  useQuery({
    queryKey: membersKey,
    queryFn: () => api.get('/directory/members', () => Directory),
    staleTime: 300_000,
    enabled,
  });

/** The colleagues that the employee can choose. */
export const pickableMembers = (members: DirectoryMember[] | undefined, ownId: string | undefined): DirectoryMember[] =>
  members?.filter(({ id, status }) => status === 'active' && id !== ownId) ?? [];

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
