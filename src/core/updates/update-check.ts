import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { createStore, useStore } from 'zustand';
import { CLIENT, CLIENT_VERSION } from '@/core/http/client';
import { queryClient } from '@/core/query/query-client';
import { useServer } from '@/core/site/site-store';
import { onAppActivity } from '@/platform/app-state';
import { storage } from '@/platform/storage';
import { openUpdate } from './open-update';
import { type ReleasePolicy, releasePolicyQuery } from './release-policy';
import { offeredVersion, shouldPrompt } from './versions';

export const UPDATE_CHECK_INTERVAL_MS = 21_600_000;

const DISMISSED_KEY = 'vl.update.dismissedVersion';

export type UpdateOffer = { version: string; policy: ReleasePolicy };

const offer = createStore<UpdateOffer | null>(() => null);
/** Replaces the offer, since a store would merge the two. */
const setOffer = (next: UpdateOffer | null) => offer.setState(next, true);

export const useUpdateOffer = (): UpdateOffer | null => useStore(offer);

function offerOf(policy: ReleasePolicy | null | undefined): UpdateOffer | null {
  const version = offeredVersion(policy, CLIENT, CLIENT_VERSION);
  return policy && version ? { version, policy } : null;
}

/** Looks for a newer version now and, at most every six hours, whenever the app comes back. */
function watchForUpdates(): () => void {
  let checkedAt = Number.NEGATIVE_INFINITY;
  let stopped = false;

  const check = async () => {
    if (Date.now() - checkedAt < UPDATE_CHECK_INTERVAL_MS) return;
    checkedAt = Date.now();
    try {
      const found = offerOf(await queryClient.fetchQuery({ ...releasePolicyQuery, staleTime: 0 }));
      const dismissed = found && (await storage.get(DISMISSED_KEY).catch(() => null));
      if (!stopped) setOffer(found && shouldPrompt(found.version, dismissed) ? found : null);
    } catch {
      // The next return to the app tries again, without the wait.
      checkedAt = Number.NEGATIVE_INFINITY;
    }
  };

  void check();
  const stopActivity = onAppActivity((activity) => {
    if (activity === 'active') void check();
  });
  return () => {
    stopped = true;
    stopActivity();
    setOffer(null);
  };
}

export function useUpdateCheck(enabled: boolean): void {
  const siteId = useServer().server.id;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another site has a policy of its own
  useEffect(() => (enabled ? watchForUpdates() : undefined), [enabled, siteId]);
}

/** "Later": this version is not offered again. */
export function dismissUpdate(): void {
  const dismissed = offer.getState();
  setOffer(null);
  if (dismissed) void storage.set(DISMISSED_KEY, dismissed.version).catch(() => {});
}

/** "Now": the offer comes back with a later check unless the update was installed. */
export function acceptUpdate(): void {
  const accepted = offer.getState();
  setOffer(null);
  void openUpdate(accepted?.policy);
}

/** The newer version for whoever looks for one, also when it was put off. */
export function useAvailableUpdate(): UpdateOffer | null {
  const { data } = useQuery({ ...releasePolicyQuery, staleTime: UPDATE_CHECK_INTERVAL_MS });
  return offerOf(data);
}
