import { router } from 'expo-router';
import type { SiteDescriptor } from '@/contracts/site';
import { takePendingTarget } from '@/core/links/pending-target';
import { queryClient } from '@/core/query/query-client';
import { sessionKey, signOut } from '@/core/session/session';
import { resetSocket } from '@/core/socket/socket';
import { clearSuspendedNotice, fetchSiteDescriptor, siteKeys, withSuspendedNoticesPaused } from './descriptor';
import { isSameSite, type Server } from './site-model';
import { getServer, hasChosenServer, setServer } from './site-store';

const LOOK_TIMEOUT_MS = 5000;

/** Makes another site the current one. The old one's user is signed out first, while its token still counts. */
export async function switchServer(site: Server, { descriptor }: { descriptor?: SiteDescriptor } = {}): Promise<void> {
  if (hasChosenServer() && isSameSite(getServer(), site)) return setServer(site);
  await withSuspendedNoticesPaused(() => signOut({ callServer: true }));
  clearSuspendedNotice();
  if (descriptor) queryClient.setQueryData(siteKeys.descriptor(site.id), descriptor);
  const stored = setServer(site);
  resetSocket();
  takePendingTarget();
  await stored;
  await queryClient.invalidateQueries({ queryKey: sessionKey });
}

/** Switches to a site after a look at it. One that doesn't answer is entered all the same. */
export async function enterServer(site: Server, descriptor?: SiteDescriptor): Promise<void> {
  const found =
    descriptor ?? (await fetchSiteDescriptor(site.apiUrl, { timeoutMs: LOOK_TIMEOUT_MS }).catch(() => undefined));
  await switchServer(site, { descriptor: found });
}

/** Closes every screen and begins at "/", which knows where the person belongs. */
export function goToGate(): void {
  if (router.canDismiss()) router.dismissAll();
  router.replace('/');
}
