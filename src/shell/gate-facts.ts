import { useState } from 'react';
import { useConsents } from '@/core/consents/consents';
import { useSuspended } from '@/core/entrance/descriptor';
import { useSession } from '@/core/session/session';
import { useServer } from '@/core/site/site-store';

/** What a person must pass, one after the other, on the way to the signed-in app. */
export type Gate = 'privacy' | 'server' | 'suspended' | 'login' | 'app';

type Passed = { privacy: boolean; chosen: boolean; suspended: boolean; signedIn: boolean };

export function gateOf({ privacy, chosen, suspended, signedIn }: Passed): Gate {
  if (!privacy) return 'privacy';
  if (!chosen) return 'server';
  if (suspended) return 'suspended';
  return signedIn ? 'app' : 'login';
}

/** Everything that decides which screens exist and which background services run. */
export function useGateFacts() {
  const { chosen } = useServer();
  const session = useSession();
  const employeeId = session.data?.employeeId ?? null;
  const { privacy, aiServices } = useConsents(employeeId);
  const suspended = useSuspended(privacy && chosen);
  const signedIn = Boolean(session.data);
  const settled = useOnceTrue(!session.isPending);
  return {
    gate: gateOf({ privacy, chosen, suspended, signedIn }),
    privacy,
    aiServices,
    suspended,
    signedIn,
    employeeId,
    ready: settled || !privacy || !chosen,
  };
}

/**
 * Stays true once it was. A failed session query becomes pending again whenever a screen asks for the session;
 * taking the screens away for that long would lose what was typed, and bring them back to ask once more.
 */
function useOnceTrue(now: boolean): boolean {
  const [once, setOnce] = useState(now);
  if (now && !once) setOnce(true);
  return now || once;
}
