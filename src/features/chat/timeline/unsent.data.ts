import { useEffect } from 'react';
import { api } from '@/core/http/client';
import { ownStorage } from '@/core/session/own-storage';
import { onSignedOut } from '@/core/session/session';
import { useSocketReconnect } from '@/core/socket/socket-hooks';
import { restoreDrafts } from '@/features/composer/stored-drafts.data';
import { restoreUnsentTexts } from '@/features/work/form/unsent-text.data';
import { Outbox } from './outbox.data';
import type { Sending } from './sending';

const stored = ownStorage<Sending[]>('vl.outbox');

/** The one through which every conversation is written to. */
export const outbox = new Outbox(api, stored.write);
onSignedOut(() => outbox.clear());

async function takeUp(employeeId: string) {
  void restoreUnsentTexts(employeeId);
  // The words come first: they leave their drafts again when the site has them.
  await restoreDrafts(employeeId);
  outbox.restore((await stored.takeUp(employeeId)) ?? []);
  await outbox.settleDoubts();
}

/**
 * Brings back what was written and not surely sent when the app ended. At every connection the site is asked for what it
 * gave no answer to.
 */
export function useUnsentMessages(employeeId: string | null): void {
  useEffect(() => {
    if (employeeId) void takeUp(employeeId);
  }, [employeeId]);
  useSocketReconnect(() => void outbox.settleDoubts());
}
