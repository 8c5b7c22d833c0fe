import { useEffect } from 'react';
import { storage } from '@/platform/storage';
import type { ComposerDraft } from './composer-rules';
import { useDrafts } from './drafts.data';

const KEY = 'vl.drafts';

type Drafts = Record<string, ComposerDraft>;
type Stored = { employeeId: string; drafts: Drafts };

/** What was written; files are left out, since their uploads end with the app. */
const withWords = (drafts: Drafts): Drafts =>
  Object.fromEntries(
    Object.entries(drafts)
      .filter(([, { text, quote }]) => text || quote)
      .map(([key, draft]) => [key, { ...draft, attachments: [] }]),
  );

async function restore(employeeId: string): Promise<void> {
  try {
    const stored: Stored | null = JSON.parse((await storage.get(KEY)) ?? 'null');
    if (stored?.employeeId !== employeeId) return;
    useDrafts.setState(({ drafts }) => ({ drafts: { ...stored.drafts, ...drafts } }));
  } catch {
    // What can't be read is as good as gone.
  }
}

/** Writes at every change: nothing runs any more when the system ends an app in the background. */
const keep = (employeeId: string): (() => void) =>
  useDrafts.subscribe(({ drafts }) => {
    const stored: Stored = { employeeId, drafts: withWords(drafts) };
    void storage.set(KEY, JSON.stringify(stored)).catch(() => {});
  });

/** Lets unsent words outlive the app's process, for the person who wrote them only. */
export function useStoredDrafts(employeeId: string | null): void {
  useEffect(() => {
    if (!employeeId) return;
    let stop: (() => void) | null = null;
    let isGone = false;
    void restore(employeeId).then(() => {
      if (!isGone) stop = keep(employeeId);
    });
    return () => {
      isGone = true;
      stop?.();
      void storage.remove(KEY).catch(() => {});
    };
  }, [employeeId]);
}
