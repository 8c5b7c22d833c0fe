import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { meetingKeys } from '@/features/work/cache-keys';
import { readMinutes } from './minutes-api';

export const minutesQuery = (id: string) => ({
  queryKey: meetingKeys.minutes(id),
  queryFn: () => readMinutes(id),
});

export const useMinutes = (id: string, enabled = true) =>
  useQuery({ ...minutesQuery(id), enabled: enabled && id !== '' });

/**
 * The minutes for a form that begins with them, once they have been read anew: what the device holds may be a day old,
 * and saving would put it over what is newer.
 */
export function useLatestMinutes(id: string) {
  const [openedAt] = useState(Date.now);
  const { data, dataUpdatedAt, error, refetch } = useQuery({ ...minutesQuery(id), refetchOnMount: 'always' });
  return { data: dataUpdatedAt >= openedAt ? data : undefined, error, refetch };
}
