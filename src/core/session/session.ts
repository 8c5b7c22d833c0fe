import { queryOptions, useQuery } from '@tanstack/react-query';
import { createStore, useStore } from 'zustand';
import { type EmployeeSession, SessionAnswer, SignInAnswer } from '@/contracts/session';
import { api } from '@/core/http/client';
import { isRefused } from '@/core/http/failures';
import { forgetTaken } from '@/core/links/pending-target';
import { createListeners } from '@/core/listeners';
import { clearQueryCache, queryClient } from '@/core/query/query-client';
import { restoreCache } from '@/core/query/stored-cache';
import { getServer } from '@/core/site/site-store';
import { forgetStoredToken, getToken, peekToken, setToken } from '@/core/site/token';
import { limitTime, waitUntil } from '@/core/time-limit';
import { forgetPictures } from '@/platform/images';
import { storage } from '@/platform/storage';
import { forgetWebPages } from '@/platform/web-pages';
import { forgetOwnStorage, keepOwnStorageOf, leaveOwnStorage } from './own-storage';

export const sessionKey = ['session'] as const;

// Kept under a key of its own, together with the token, and not as one of the answers that the screens showed.
queryClient.setQueryDefaults(sessionKey, { meta: { persist: false } });

const SIGN_OUT_WAIT_MS = 5000;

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

async function fetchSession(): Promise<EmployeeSession | null> {
  // Noted now, since another site may be current when the answer comes.
  const siteId = getServer().id;
  if (signingOut || !(await getToken())) return null;
  const expected = tellOwnEnd;
  try {
    const { session } = await api.get('/auth/session', () => SessionAnswer);
    forgetTaken();
    // The sign-in goes on, so that whatever ends it one day is something else.
    if (tellOwnEnd === expected) tellOwnEnd = null;
    void remember(siteId, session);
    return session;
  } catch (error) {
    if (isRefused(error) && error.status === 401) {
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

/** The same outside of a component; undefined while it isn't known yet. */
export const sessionNow = () => queryClient.getQueryData<EmployeeSession | null>(sessionKey);

/** What something is called in memory that only the person who is signed in may meet again. */
export const ownName = (name: string): string => `${sessionNow()?.employeeId} ${name}`;

const forgetMessages = () => clearQueryCache({ keep: sessionKey });
const forgetMedia = () => Promise.allSettled([forgetPictures(), forgetWebPages()]);

/** What the device keeps of all that a person saw: messages, pictures, and who was signed in to enterprise pages. */
const forgetSeen = () => Promise.all([forgetMessages(), forgetMedia()]);

/**
 * Begins with whoever was signed in last, and with what the screens showed them, since a site may take long to say that
 * they still are.
 */
export async function recallSession(): Promise<void> {
  const [token, session] = await Promise.all([getToken(), lastKnownSession(), restoreCache(queryClient)]);
  if (!token) {
    // The app may have ended in the middle of a sign-out. The first draw waits only for what it would show.
    void forgetMedia();
    return forgetMessages();
  }
  // As old as can be, so that the site is asked behind it.
  if (session) queryClient.setQueryData(sessionKey, session, { updatedAt: 0 });
}

/** Sets who is signed in. A running request would overwrite it with what was true before. */
async function setSession(session: EmployeeSession | null): Promise<void> {
  await queryClient.cancelQueries({ queryKey: sessionKey });
  queryClient.setQueryData(sessionKey, session);
}

const signedIn = createListeners();
export const onSignedIn = signedIn.add;

const signedOut = createListeners<AbortSignal>();
/**
 * Registers what ends with the sign-in: a call is hung up, a draft forgotten. The user's screens close meanwhile, and
 * calls to the site still count as theirs. The sign-out waits 5 seconds for all listeners together, which start at
 * once; then the signal aborts, for whatever must not go on in the name of the next user.
 */
export const onSignedOut = signedOut.add;

/** Why the site ended the last sign-in, until the next one is tried. */
const endReason = createStore<string | null>(() => null);
export const useEndReason = (): string | null => useStore(endReason);

let tellOwnEnd: (() => void) | null = null;
/**
 * Says in place of the site's reason why the sign-in ended, when the person does something that ends it: the site's word
 * on that may get lost, or come later than the end. Null when it came to nothing.
 */
export const expectSignOut = (tell: (() => void) | null): void => {
  tellOwnEnd = tell;
};

let signingOut: Promise<void> | null = null;

export async function signIn(account: string, password: string): Promise<EmployeeSession> {
  const { apiUrl } = getServer();
  endReason.setState(null, true);
  const credentials = { email: account.trim(), password };
  const { session, token } = SignInAnswer.parse(await api.post('/auth/login', credentials));
  await signingOut;
  if (getServer().apiUrl !== apiUrl) throw new Error('The site was left during the sign-in');
  await setToken(token);
  void remember(getServer().id, session);
  await keepOwnStorageOf(session.employeeId);
  // Late answers to the last user may have come since the sign-out.
  await clearQueryCache({ keep: sessionKey });
  await setSession(session);
  signedIn.call();
  return session;
}

type SignOut = {
  /**
   * Whether the person wants to leave: then the site is told, and the device forgets what they had not sent. When the
   * site ended the sign-in, their words wait for them.
   */
  callServer?: boolean;
  /** They only go to another site, and their words wait for them all the same. */
  keepsWords?: boolean;
  /** Shown where people sign in again. */
  reason?: string;
};

/** Signs out of the current site. Whoever calls while it runs waits for the same one. */
export function signOut(how: SignOut = {}): Promise<void> {
  // It starts a step later, so that a listener that signs out again finds it running.
  signingOut ??= Promise.resolve()
    .then(() => runSignOut(how))
    .finally(() => {
      signingOut = null;
    });
  return signingOut;
}

async function runSignOut({ callServer, keepsWords, reason }: SignOut): Promise<void> {
  if (callServer) forgetTaken();
  const forgetsWords = callServer && !keepsWords && (await getToken()) !== null;
  // First of all, since many close the app right after: it must not start signed in again.
  await Promise.all([
    forgetStoredToken(),
    remember(getServer().id, null),
    forgetsWords ? forgetOwnStorage() : leaveOwnStorage(),
  ]);
  const { signal, stop } = limitTime(SIGN_OUT_WAIT_MS);
  const released = signedOut.callAndWait(signal);
  endReason.setState(tellOwnEnd ? null : (reason ?? null), true);
  if (!callServer) tellOwnEnd?.();
  tellOwnEnd = null;
  await setSession(null);
  await forgetSeen();
  await waitUntil(signal, released);
  // Too late to wait for the site is not too late to tell it.
  if (callServer && peekToken()) {
    const told = api.post('/auth/logout').catch(() => {});
    await waitUntil(signal, told);
  }
  stop();
  await setToken(null);
  // Late answers may have left something since.
  await forgetSeen();
}
