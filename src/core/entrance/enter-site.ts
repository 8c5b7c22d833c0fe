import { router } from 'expo-router';
import { createStore, useStore } from 'zustand';
import type { SiteDescriptor } from '@/contracts/site';
import { takePendingTarget } from '@/core/links/pending-target';
import { fetchAnew } from '@/core/query/fetch-anew';
import { queryClient } from '@/core/query/query-client';
import { confirmSwitch } from '@/core/session/confirm-leaving';
import { sessionKey, signOut } from '@/core/session/session';
import { isSameSite, type Server } from '@/core/site/site-model';
import { getServer, hasChosenServer, setServer } from '@/core/site/site-store';
import { resetSocket } from '@/core/socket/socket';
import { clearSuspendedNotice, siteKeys, withSuspendedNoticesPaused } from './descriptor';

/** The site that is being entered while the old one is still the current one. */
const coming = createStore<Server | null>(() => null);
export const useComingServer = (): Server | null => useStore(coming);

/**
 * Makes another site the current one, whether it answers or not. The old one's user is signed out first, while its
 * token still counts. Gives false when they would rather stay.
 */
export async function enterServer(site: Server, descriptor?: SiteDescriptor): Promise<boolean> {
  if (hasChosenServer() && isSameSite(getServer(), site)) {
    await setServer(site);
    return true;
  }
  if (!(await confirmSwitch())) return false;
  coming.setState(site, true);
  try {
    await withSuspendedNoticesPaused(() => signOut({ callServer: true, keepsWords: true }));
    clearSuspendedNotice();
    if (descriptor) queryClient.setQueryData(siteKeys.descriptor(site.id), descriptor);
    const stored = setServer(site);
    resetSocket();
    takePendingTarget();
    await stored;
  } finally {
    coming.setState(null, true);
  }
  await fetchAnew(queryClient, { queryKey: sessionKey });
  return true;
}

/** Closes every screen and begins at "/", which knows where the person belongs. */
export function goToGate(): void {
  if (router.canDismiss()) router.dismissAll();
  router.replace('/');
}
