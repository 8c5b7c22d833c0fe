import { useEffect } from 'react';
import { restoreUnsent } from '@/core/form/unsent';
import { useSocketReconnect } from '@/core/socket/socket-hooks';
import { outbox, restoreOutbox } from '@/features/conversations/sending/own-outbox.data';
import { uploadWaiting } from './attachments.data';
import { forgetSent, isWaiting } from './drafts.data';
import { attachLeftFiles } from './picked-files.data';
import { restoreDrafts } from './stored-drafts.data';
import { restoreUnwritten } from './voice/unwritten.data';

outbox.onFound(forgetSent);
outbox.isWaiting = isWaiting;

async function takeUp(employeeId: string) {
  void restoreUnsent(employeeId);
  void restoreUnwritten(employeeId);
  // The words come first: they leave their drafts again when the site has them.
  await restoreDrafts(employeeId);
  uploadWaiting();
  attachLeftFiles(employeeId).catch(() => {});
  await restoreOutbox(employeeId);
}

/**
 * Brings back what was written and not surely sent when the app ended. At every connection the site is asked for what it
 * gave no answer to.
 */
export function useUnsentMessages(employeeId: string | null): void {
  useEffect(() => {
    if (employeeId) void takeUp(employeeId);
  }, [employeeId]);
  useSocketReconnect(() => {
    void outbox.settleDoubts();
    uploadWaiting();
  });
}
