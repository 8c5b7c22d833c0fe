import { type QueryClient, useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { MinutesDto } from '@/contracts/meeting-records';
import { api } from '@/core/http/client';
import { meetingKeys } from '@/features/work/cache-keys';
import { meetingPath } from '@/features/work/meetings/meeting-api';

export const minutesQuery = (id: string) => ({
  queryKey: meetingKeys.minutes(id),
  queryFn: () => api.get(`${meetingPath(id)}/minutes`, () => MinutesDto),
});

export const useMinutes = (id: string, enabled = true) =>
  useQuery({ ...minutesQuery(id), enabled: enabled && id !== '' });

/** The minutes as the site has them at this moment. */
export const readMinutes = (client: QueryClient, id: string): Promise<MinutesDto> =>
  client.fetchQuery({ ...minutesQuery(id), staleTime: 0, retry: false });

/**
 * The minutes for a form that begins with them, once they have been read anew: what the device holds may be a day old,
 * and saving would put it over what is newer.
 */
export function useLatestMinutes(id: string) {
  const [openedAt] = useState(Date.now);
  const { data, dataUpdatedAt, error, refetch } = useQuery({ ...minutesQuery(id), refetchOnMount: 'always' });
  return { data: dataUpdatedAt >= openedAt ? data : undefined, error, refetch };
}

type Attempts = { attempts?: number; intervalMs?: number; sleep?: (ms: number) => Promise<unknown> };

/**
 * Looks for what a long call of the assistant has made when the call itself got no answer: the site may have gone on.
 * Null when it isn't there after the last look, or when the site can't be asked either.
 */
export async function recoverMinutes(
  client: QueryClient,
  id: string,
  landed: (minutes: MinutesDto) => boolean,
  { attempts = 3, intervalMs = 5_000, sleep = (ms) => new Promise((done) => setTimeout(done, ms)) }: Attempts = {},
): Promise<MinutesDto | null> {
  for (let attempt = 0; attempt < attempts; attempt++) {
    if (attempt > 0) await sleep(intervalMs);
    const minutes = await readMinutes(client, id).catch(() => null);
    if (!minutes || landed(minutes)) return minutes;
  }
  return null;
}
