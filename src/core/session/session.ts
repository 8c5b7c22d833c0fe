import { queryOptions, useQuery } from '@tanstack/react-query';
import type { EmployeeSession } from '@/contracts/session';
import { ApiError, api } from '@/core/http/client';
import { createListeners } from '@/core/listeners';
import { clearQueryCache, queryClient } from '@/core/query/query-client';
import { forgetStoredCache } from '@/core/query/stored-cache';
import { getServer } from '@/core/site/site-store';
import { getToken, setToken } from '@/core/site/token';
import { storage } from '@/platform/storage';

export const sessionKey = ['session'] as const;

const storageKey = (siteId: string): string => `vl.session:${siteId}`;

async function remember(siteId: string, session: EmployeeSession | null): Promise<void> {
  const key = storageKey(siteId);
  await (session ? storage.set(key, JSON.stringify(session)) : storage.remove(key)).catch(() => {});
}

/** Who was signed in to the site when it last answered. */
export async function lastKnownSession(siteId = getServer().id): Promise<EmployeeSession | null> {
  try {
    return JSON.parse((await storage.get(storageKey(siteId))) ?? 'null');
  } catch {
    return null;
  }
}

/** Taken as it comes: whatever a newer site changes in it must not lock anybody out. */
type SessionAnswer = { session: EmployeeSession };

async function fetchSession(): Promise<EmployeeSession | null> {
  // Noted now, since another site may be current when the answer comes.
  const siteId = getServer().id;
  if (!(await getToken())) return null;
  try {
    const { session } = (await api.get('/auth/session')) as SessionAnswer;
    void remember(siteId, session);
    return session;
  } catch (error) {
    if (error instanceof ApiError && error.status === 401) {
      void remember(siteId, null);
      return null;
    }
    const last = await lastKnownSession(siteId);
    if (last) return last;
    throw error;
  }
}

export const sessionQuery = queryOptions({ queryKey: sessionKey, queryFn: fetchSession, staleTime: 60_000, retry: 1 });

/** The signed-in employee; null when nobody is signed in. */
export const useSession = () => useQuery(sessionQuery);

/** Sets who is signed in. A running request would overwrite it with what was true before. */
async function setSession(session: EmployeeSession | null): Promise<void> {
  await queryClient.cancelQueries({ queryKey: sessionKey });
  queryClient.setQueryData(sessionKey, session);
}

const signedIn = createListeners();
export const onSignedIn = signedIn.add;

const signedOut = createListeners();
/** Registers what must be dropped with the user. It still may call the site, and the sign-out waits for it. */
export const onSignedOut = signedOut.add;

let signingOut: Promise<void> | null = null;

export async function signIn(account: string, password: string): Promise<EmployeeSession> {
  const siteId = getServer().id;
  const credentials = { email: account.trim(), password };
  const answer = await api.post('/auth/login', credentials);
  const { session, token } = answer as SessionAnswer & { token: string };
  await signingOut;
  if (getServer().id !== siteId) throw new Error('The site was left during the sign-in');
  await setToken(token);
  void remember(siteId, session);
  await setSession(session);
  // It still says that nobody is signed in, which a start within the next moments would believe.
  void forgetStoredCache();
  signedIn.call();
  return session;
}

/** Signs out of the current site. Whoever calls while it runs waits for the same one. */
export function signOut({ callServer = false }: { callServer?: boolean } = {}): Promise<void> {
  // It starts a step later, so that a listener that signs out again finds it running.
  signingOut ??= Promise.resolve()
    .then(() => runSignOut(callServer))
    .finally(() => {
      signingOut = null;
    });
  return signingOut;
}

async function runSignOut(callServer: boolean): Promise<void> {
  await signedOut.callInTurn();
  if (callServer) await api.post('/auth/logout').catch(() => {});
  await setToken(null);
  await remember(getServer().id, null);
  await setSession(null);
  await clearQueryCache({ keep: sessionKey });
}
