import { useQuery } from '@tanstack/react-query';
import { listOf } from '@/contracts/list-of';
import { DirectoryMember } from '@/contracts/people';
import { api } from '@/core/http/client';
import { meetingKeys } from '../cache-keys';

const Members = listOf(DirectoryMember);

/** The directory as meetings and other work choose people from it. It is refreshed with the meetings. */
export const useDirectoryMembers = (enabled = true) =>
  useQuery({
    queryKey: meetingKeys.members,
    queryFn: async () => Members.parse(await api.get('/directory/members')),
    staleTime: 300_000,
    enabled,
  });
