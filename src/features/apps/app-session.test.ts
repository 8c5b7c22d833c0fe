import type { EmbedToken } from '@/contracts/apps';
import type { AppSurface } from './app-address';
import { AppSession } from './app-session';

const ORIGIN = 'https://hr.example';
const MINUTE_MS = 60_000;

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** Opens a page whose tokens last so many minutes; `settle` lets the site answer, or refuse. */
function open(minutes = 30, surface: AppSurface = 'page') {
  const asked: { resolve: (token: EmbedToken) => void; reject: (error: unknown) => void }[] = [];
  const sent: { type: string; token: string; route?: string | null }[] = [];
  const failures: boolean[] = [];
  let minted = 0;
  const session = new AppSession({
    scope: { origin: ORIGIN, path: '/hr/' },
    address: `${ORIGIN}/hr/?vl_embed=1`,
    route: '/first',
    surface,
    locale: () => 'en',
    mint: () => new Promise((resolve, reject) => asked.push({ resolve, reject })),
    send: (text) => sent.push(JSON.parse(text)),
    onFail: (_, pageHasToken) => failures.push(pageHasToken),
  });
  const stop = session.start();
  return {
    session,
    stop,
    sent,
    failures,
    mints: () => minted + asked.length,
    say: (type: string, more = {}, from = ORIGIN) => session.receive(JSON.stringify({ type, ...more }), from),
    async settle(isRefused = false) {
      for (const { resolve, reject } of asked.splice(0)) {
        minted += 1;
        const expiresAt = new Date(Date.now() + minutes * MINUTE_MS).toISOString();
        const token = { token: `t${minted}`, expiresAt, user: { enterprise: {} }, scopes: [] } as unknown as EmbedToken;
        if (isRefused) reject(new Error('refused'));
        else resolve(token);
      }
      await jest.advanceTimersByTimeAsync(0);
    },
  };
}

test('a page that is ready twice before its token comes is welcomed once, where it is by then', async () => {
  const page = open();
  page.say('vl:ready');
  page.say('vl:ready');
  page.say('vl:route-changed', { path: '/second' });
  await page.settle();
  expect(page.sent).toEqual([expect.objectContaining({ type: 'vl:init', token: 't1', route: '/second' })]);
  expect(page.mints()).toBe(1);
});

test.each([
  [1, 't2'],
  [2, 't1'],
])('a token that lasts for %i minutes: the page gets %s', async (minutes, token) => {
  const page = open(minutes);
  await page.settle();
  page.say('vl:ready');
  await page.settle();
  expect(page.sent.map((message) => message.token)).toEqual([token]);
});

test('a welcomed page gets a new token every ten minutes, until it closes', async () => {
  const page = open();
  await page.settle();
  jest.advanceTimersByTime(10 * MINUTE_MS);
  expect(page.mints()).toBe(1);
  page.say('vl:ready');
  jest.advanceTimersByTime(10 * MINUTE_MS);
  await page.settle();
  expect(page.sent.map(({ type, token }) => [type, token])).toEqual([
    ['vl:init', 't1'],
    ['vl:token', 't2'],
  ]);
  page.stop();
  jest.advanceTimersByTime(30 * MINUTE_MS);
  expect(page.mints()).toBe(2);
});

test('strangers are not heard, and nobody gets a token where the page has led to one', async () => {
  const page = open();
  await page.settle();
  expect(page.say('vl:ready', {}, 'https://evil.example')).toEqual({ kind: 'ignore' });
  expect(page.say('vl:ready', {}, `${ORIGIN}/other/`)).toEqual({ kind: 'ignore' });
  page.session.movedTo(`${ORIGIN}/other/`);
  page.say('vl:ready');
  expect(page.sent).toEqual([]);
});

test('without a first token the page waits for a retry; a later failure leaves it what it has', async () => {
  const page = open();
  await page.settle(true);
  page.say('vl:ready');
  expect([page.mints(), page.failures]).toEqual([1, [false]]);
  page.session.retry();
  page.say('vl:ready');
  await page.settle();
  page.say('vl:request-token');
  await page.settle(true);
  expect(page.failures).toEqual([false, true]);
  expect(page.sent).toHaveLength(1);
});
