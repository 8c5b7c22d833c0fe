import { useQuery } from '@tanstack/react-query';
import { api } from '@/core/http/client';

/** An employee in the enterprise's directory; whoever isn't "active" can't be chosen. */
export type DirectoryMember = {
  id: string;
  name: string;
  departmentName?: string | null;
  positionName?: string | null;
  status: string;
};

export const membersKey = ['directory', 'members'] as const;

export const useDirectoryMembers = (enabled = true) =>
  useQuery({
    queryKey: membersKey,
    queryFn: () => api.get<DirectoryMember[]>('/directory/members'),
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
