import { ApiError, request } from '@/core/http/client';
import { sessionNow } from '@/core/session/session';
import { getServer } from '@/core/site/site-store';
import { fetchSiteDescriptor } from './descriptor';

let isAsking = false;

/**
 * Something has refused the sign-in in other words than the site's. It speaks for the site where that answers anybody, but
 * not this person: then the sign-in ends. A gateway that has lost the site, or has a password of its own, lets nobody
 * through.
 */
export async function settleDoubtedSignIn(end: () => void): Promise<void> {
  if (isAsking) return;
  isAsking = true;
  if ((await isTurnedAway()) && sessionNow()) end();
  isAsking = false;
}

async function isTurnedAway(): Promise<boolean> {
  const { apiUrl } = getServer();
  const isOpen = await fetchSiteDescriptor(apiUrl).then(
    () => getServer().apiUrl === apiUrl,
    () => false,
  );
  if (!isOpen) return false;
  return request('GET', '/auth/session').then(
    () => false,
    (error) => error instanceof ApiError && error.status === 401,
  );
}
