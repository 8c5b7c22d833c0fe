import type { EmployeeSession } from '@/contracts/session';
import { setApiHandlers } from '@/core/http/client';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { BAKED_SERVERS, getServer, setServer } from '@/core/site/site-store';
import { getToken, setToken } from '@/core/site/token';
import { secureStore } from '@/platform/secure-store';
import {
  expectSignOut,
  lastKnownSession,
  onSignedOut,
  recallSession,
  sessionKey,
  sessionQuery,
  signIn,
  signOut,
} from './session';

const mockForget = jest.fn();
jest.mock('@/platform/images', () => ({ forgetPictures: async () => mockForget('pictures') }));
jest.mock('@/platform/web-pages', () => ({ forgetWebPages: async () => mockForget('pages') }));

const [hk, cn] = BAKED_SERVERS;
const lin = { employeeId: 'lin' } as EmployeeSession;
const chen = { employeeId: 'chen' } as EmployeeSession;

const signedInAs = () => queryClient.getQueryData<EmployeeSession | null>(sessionKey)?.employeeId ?? null;
const fetchSession = () => queryClient.fetchQuery({ ...sessionQuery, staleTime: 0, retry: false });

/** A promise and what settles it. */
function gate() {
  let open = () => {};
  const opened = new Promise<void>((resolve) => {
    open = resolve;
  });
  return { open, opened };
}

beforeEach(async () => {
  mockForget.mockClear();
  localStorage.clear();
  queryClient.clear();
  setApiHandlers({ unauthorized: () => void signOut() });
  await setServer(hk!);
});

test('signs in with the password as typed, and remembers it all for the next start', async () => {
  const calls = fakeSite({ 'POST /auth/login': { body: { session: lin, token: 'lin-token' } } });
  await signIn(' lin@example.com ', ' pass word ');
  expect(calls[0]!.body).toEqual({ email: 'lin@example.com', password: ' pass word ' });
  expect([signedInAs(), await getToken(), await lastKnownSession()]).toEqual(['lin', 'lin-token', lin]);
});

test('nobody is signed in by a token that could not be stored', async () => {
  fakeSite({ 'POST /auth/login': { body: { session: lin, token: 'lin-token' } } });
  const write = jest.spyOn(secureStore, 'set').mockRejectedValueOnce(new Error('No room'));
  await expect(signIn('lin@example.com', 'x')).rejects.toThrow('No room');
  write.mockRestore();
  expect([signedInAs(), await getToken()]).toEqual([null, null]);
});

test('an answer that says of nobody who they are signs nobody in', async () => {
  fakeSite({ 'POST /auth/login': { body: {} } });
  await expect(signIn('lin@example.com', 'x')).rejects.toThrow();
  expect([signedInAs(), await getToken()]).toEqual([null, null]);
});

test('a sign-in that ends after its site was left leaves nothing on the new one', async () => {
  fakeSite({
    'POST /auth/login': async () => {
      await setServer(cn!);
      return { body: { session: lin, token: 'lin-token' } };
    },
  });
  await expect(signIn('lin@example.com', 'x')).rejects.toThrow();
  expect([signedInAs(), await getToken()]).toEqual([null, null]);
});

test('a look at the session that began before the sign-in does not undo it', async () => {
  const { open, opened } = gate();
  await setToken('old-token');
  fakeSite({
    'GET /auth/session': () => opened.then(() => ({ status: 401 })),
    'POST /auth/login': { body: { session: lin, token: 'lin-token' } },
  });
  setApiHandlers({ unauthorized: () => {} });
  const look = fetchSession().catch(() => {});
  await signIn('lin@example.com', 'x');
  open();
  await look;
  await opened;
  expect(signedInAs()).toBe('lin');
});

describe('signing out', () => {
  beforeEach(async () => {
    await setToken('lin-token');
    queryClient.setQueryData(sessionKey, lin);
  });

  test('lets go what belongs to the user with the token still in place, whoever fails', async () => {
    const calls = fakeSite({ 'POST /auth/logout': { status: 204 } });
    const seen: unknown[] = [];
    const stops = [
      onSignedOut(() => {
        throw new Error('No');
      }),
      onSignedOut(async () => seen.push(await getToken(), routesOf(calls))),
    ];
    queryClient.setQueryData(['session', 'devices'], 1);
    await signOut({ callServer: true });
    for (const stop of stops) stop();
    expect(seen).toEqual(['lin-token', []]);
    expect(calls[0]!.headers).toMatchObject({ Authorization: 'Bearer lin-token' });
    expect([signedInAs(), await getToken(), await lastKnownSession()]).toEqual([null, null, null]);
    expect(queryClient.getQueryCache().getAll()).toHaveLength(1);
  });

  test('shows at once, lasts a restart, and takes 5 seconds at most however slow the site is', async () => {
    jest.useFakeTimers();
    const calls = fakeSite({ 'POST /auth/logout': () => new Promise(() => {}) });
    queryClient.setQueryData(['chats'], ['secret']);
    const signals: AbortSignal[] = [];
    const stop = onSignedOut((signal) => {
      signals.push(signal);
      return new Promise(() => {});
    });
    let isOver = false;
    void signOut({ callServer: true }).then(() => {
      isOver = true;
    });
    await jest.advanceTimersByTimeAsync(4999);
    expect([signedInAs(), await secureStore.get('vl.session.hk'), isOver]).toEqual([null, null, false]);
    expect([queryClient.getQueryData(['chats']), mockForget.mock.calls]).toEqual([
      undefined,
      [['pictures'], ['pages']],
    ]);
    await jest.advanceTimersByTimeAsync(1);
    expect([signals[0]!.aborted, isOver]).toEqual([true, true]);
    expect(calls[0]).toMatchObject({ route: 'POST /auth/logout', headers: { Authorization: 'Bearer lin-token' } });
    stop();
    jest.useRealTimers();
  });

  test.each([
    ['tells what the person did to end it', [], 1],
    ['tells nothing of what has not ended it by then', [fetchSession], 0],
  ])('%s', async (_, meanwhile, told) => {
    const tell = jest.fn();
    fakeSite({ 'GET /auth/session': { body: { session: lin } } });
    expectSignOut(tell);
    for (const look of meanwhile) await look();
    await signOut({ reason: '登录已过期' });
    expect(tell).toHaveBeenCalledTimes(told);
  });

  test('happens once for many refused calls', async () => {
    fakeSite({ 'GET /auth/session': { status: 401 } });
    const listener = jest.fn();
    const stop = onSignedOut(listener);
    await Promise.all(Array.from({ length: 5 }, () => fetchSession().catch(() => {})));
    await signOut();
    stop();
    expect(listener).toHaveBeenCalledTimes(1);
    expect(await getToken()).toBeNull();
  });

  test('is waited for by whoever signs in next', async () => {
    const { open, opened } = gate();
    fakeSite({ 'POST /auth/login': { body: { session: chen, token: 'chen-token' } } });
    const stop = onSignedOut(() => opened);
    const leaving = signOut();
    expect(signOut({ callServer: true })).toBe(leaving);
    const arriving = signIn('chen@example.com', 'x');
    setTimeout(open);
    await arriving;
    stop();
    expect([signedInAs(), await getToken()]).toEqual(['chen', 'chen-token']);
  });
});

describe('the session at a start', () => {
  test('is none without a token, which takes no call and leaves nothing of a sign-out that was cut short', async () => {
    const calls = fakeSite();
    localStorage.setItem('vl.query-cache:hk', 'secret');
    // The start doesn't wait for a device that takes long over it.
    mockForget.mockReturnValueOnce(new Promise(() => {}));
    await recallSession();
    expect(await fetchSession()).toBeNull();
    expect([calls, localStorage.getItem('vl.query-cache:hk')]).toEqual([[], null]);
    expect(mockForget.mock.calls).toEqual([['pictures'], ['pages']]);
  });

  test('is the last known one while the site does not answer', async () => {
    fakeSite({ 'POST /auth/login': { body: { session: lin, token: 'lin-token' } } });
    await signIn('lin@example.com', 'x');
    for (const answer of ['offline', { body: {} }, { text: '<html>' }] as const) {
      fakeSite({ 'GET /auth/session': answer });
      expect([await fetchSession(), await lastKnownSession()]).toEqual([lin, lin]);
    }
    localStorage.removeItem(`vl.session:${getServer().id}`);
    await expect(fetchSession()).rejects.toMatchObject({ code: 'NETWORK' });
  });

  test('is the last known one at once, with a site that hangs asked behind it', async () => {
    fakeSite({ 'POST /auth/login': { body: { session: lin, token: 'lin-token' } } });
    await signIn('lin@example.com', 'x');
    queryClient.clear();
    const calls = fakeSite({ 'GET /auth/session': () => new Promise(() => {}) });
    await recallSession();
    void queryClient.prefetchQuery(sessionQuery);
    await new Promise((resolve) => setTimeout(resolve));
    expect([signedInAs(), routesOf(calls)]).toEqual(['lin', ['GET /auth/session']]);
  });

  test('is remembered for the site that gave it', async () => {
    await setToken('lin-token');
    fakeSite({
      'GET /auth/session': async () => {
        await setServer(cn!);
        return { body: { session: lin } };
      },
    });
    await fetchSession();
    expect([await lastKnownSession('hk'), await lastKnownSession('cn')]).toEqual([lin, null]);
  });
});
