import { queryOptions } from '@tanstack/react-query';
import type { MobileReleasePolicy } from '@/contracts/client';
import { request } from '@/core/http/client';

/** What the site says of the app's versions. Taken as it comes: a site may leave out what it has no rule for. */
export type ReleasePolicy = Partial<MobileReleasePolicy>;

export const releasePolicyQuery = queryOptions({
  queryKey: ['settings', 'release-policy'],
  queryFn: () => request('GET', '/mobile/release-policy') as Promise<ReleasePolicy | null>,
  meta: { persist: false },
});
