import { useEffect } from 'react';
import { api } from '@/core/http/client';
import { isUndecided } from '@/core/http/failures';
import { ownStorage } from '@/core/session/own-storage';
import { onSignedOut } from '@/core/session/session';
import { useSocketReconnect } from '@/core/socket/socket-hooks';
import { conversationPath, readConversation } from '@/features/conversations/conversations.data';

/** How far conversations were read of which the site may not have heard, by their ids. */
type Untold = Readonly<Record<string, number>>;

const stored = ownStorage<Untold>('vl.untold-reads');
let untold: Untold = {};

function keep(next: Untold) {
  untold = next;
  stored.write(next);
}
onSignedOut(() => {
  untold = {};
});

/** Keeps it until the site has answered, also when the app ends before that. */
export const noteUntold = (id: string, seq: number): void => keep({ ...untold, [id]: Math.max(seq, untold[id] ?? 0) });

export function noteTold(id: string, seq: number): void {
  const { [id]: last, ...others } = untold;
  if (last !== undefined && last <= seq) keep(others);
}

async function tell(id: string, seq: number) {
  try {
    // They may have read on elsewhere since.
    const { lastReadSeq } = await readConversation(id);
    // Nor does the next account mark its own.
    if (untold[id] !== seq) return;
    if (lastReadSeq < seq) await api.post(`${conversationPath(id)}/read`, { seq });
  } catch (error) {
    if (isUndecided(error)) return;
  }
  noteTold(id, seq);
}

const tellAll = () => Object.entries(untold).forEach(([id, seq]) => void tell(id, seq));

/** Tells the site at every connection what it has not heard, also of what was read before the app ended. */
export function useUntoldReads(employeeId: string | null): void {
  useEffect(() => {
    if (!employeeId) return;
    void stored.takeUp(employeeId).then((left) => {
      keep({ ...left, ...untold });
      tellAll();
    });
  }, [employeeId]);
  useSocketReconnect(tellAll);
}
