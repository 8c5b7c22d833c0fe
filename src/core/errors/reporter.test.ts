import type { Server } from '@/core/site/site-model';

const siteA: Server = {
  id: 'a',
  kind: 'on_prem',
  region: 'hk',
  displayName: 'A',
  webUrl: 'https://a.example',
  apiUrl: 'https://a.example',
};
const siteB: Server = { ...siteA, id: 'b', webUrl: 'https://b.example', apiUrl: 'https://b.example' };

type Listener = (error: unknown, isFatal: boolean, passOn: () => void) => void;
const mockUncaught: { listener?: Listener } = {};
jest.mock('@/platform/runtime-errors', () => ({
  onUncaughtError: (listener: Listener) => {
    mockUncaught.listener = listener;
  },
  onUnhandledRejection: () => {},
}));

// The real one refuses to be loaded a second time, as it is for every start of the app below.
jest.mock('@/platform/id', () => ({ newId: () => crypto.randomUUID() }));

/** The answers of the site's error tunnel: a status, or none at all. */
let answers: (number | 'silence')[] = [];
const sent = jest.fn((_url: string, _request: { body: string; headers: Record<string, string> }) => {
  const status = answers.shift() ?? 200;
  return status === 'silence' ? new Promise(() => {}) : Promise.resolve({ status, ok: status < 400 });
});
const messagesSent = () =>
  sent.mock.calls.map(([, { body }]) => JSON.parse(body.split('\n')[2]!).exception.values[0].value);

/** Starts the app anew: what it keeps in memory is gone, what it stored is there. */
async function startApp({ site = siteA, privacy = true } = {}) {
  jest.resetModules();
  const consents = require('@/core/consents/consents') as typeof import('@/core/consents/consents');
  const sites = require('@/core/site/site-store') as typeof import('@/core/site/site-store');
  const reporter = require('./reporter') as typeof import('./reporter');
  const { flushErrorReports } = require('./flush') as typeof import('./flush');
  const load = async () => {
    await consents.loadConsents();
    await consents.setConsent('privacy', privacy);
    await sites.setServer(site);
  };
  return { ...reporter, flushErrorReports, load };
}

async function startedApp(options?: Parameters<typeof startApp>[0]) {
  const app = await startApp(options);
  await app.load();
  return app;
}

beforeEach(() => {
  jest.useFakeTimers();
  localStorage.clear();
  answers = [];
  sent.mockClear();
  globalThis.fetch = ((url: never, request: never) => sent(url, request)) as unknown as typeof fetch;
});
afterEach(() => jest.useRealTimers());

test('sends an error without a token and without anything private', async () => {
  const { reportError } = await startedApp();
  const message = 'lin@example.com failed\nat 5 pm, meet Bob';
  const error = Object.assign(new Error(message), { stack: `Error: ${message}\n    at load (src/a.ts:1:2)` });
  await reportError(error, { tags: { screen: 'chat' } });
  await jest.advanceTimersByTimeAsync(1500);

  const [url, { body, headers }] = sent.mock.calls[0]!;
  expect(url).toBe('https://a.example/api/v1/errors/tunnel');
  expect(Object.keys(headers)).toEqual(['Content-Type', 'X-Client', 'X-Client-Version']);
  const [header, item, event, end] = body.split('\n');
  expect(JSON.parse(header!)).toEqual({
    event_id: expect.stringMatching(/^[\da-f]{32}$/),
    sent_at: expect.any(String),
  });
  expect([item, end]).toEqual(['{"type":"event"}', '']);
  expect(JSON.parse(event!)).toMatchObject({
    level: 'error',
    tags: { component: 'mobile', source: 'caught', handled: 'yes', screen: 'chat' },
    exception: {
      values: [
        {
          type: 'Error',
          value: '[email] failed\nat 5 pm, meet Bob',
          stacktrace: { frames: [{ filename: 'src/a.ts', function: 'load', lineno: 1, colno: 2, in_app: true }] },
        },
      ],
    },
  });
});

test('takes the same error once a minute, and twenty in one run', async () => {
  const { reportError } = await startedApp();
  await reportError('same');
  await reportError('same');
  await jest.advanceTimersByTimeAsync(60_000);
  await reportError('same');
  for (let index = 0; index < 20; index++) await reportError({ message: `other ${index}` });
  await jest.advanceTimersByTimeAsync(1500);
  await startedApp().then((later) => later.flushErrorReports());
  expect(messagesSent()).toEqual(['same', 'same', ...Array.from({ length: 18 }, (_, index) => `other ${index}`)]);
});

test('takes and keeps nothing without the privacy consent', async () => {
  const early = await startApp();
  await early.reportError('before the consents are known');
  await early.load();
  await early.reportError('waits');
  const later = await startedApp({ privacy: false });
  await later.reportError('refused');
  await later.flushErrorReports();
  await startedApp().then((app) => app.flushErrorReports());
  expect(messagesSent()).toEqual([]);
});

test('keeps what the site could not take, three times, and drops what it refuses', async () => {
  const { reportError, flushErrorReports } = await startedApp();
  for (const text of ['first', 'second', 'third']) await reportError(text);
  answers = [503, 400, 503, 429, 408];
  await flushErrorReports();
  expect(messagesSent()).toEqual(['first']);
  answers = [503, 503];
  await flushErrorReports();
  await flushErrorReports();
  expect(messagesSent()).toEqual(['first', 'first', 'first']);
  answers = [400];
  await flushErrorReports();
  expect(messagesSent().slice(3)).toEqual(['second', 'third']);
});

test('never sends to one site what went wrong on another, nor what is a day old', async () => {
  const { reportError } = await startedApp();
  await reportError('on A');
  const onB = await startedApp({ site: siteB });
  await onB.reportError('on B');
  const onBLater = await startedApp({ site: siteB });
  jest.setSystemTime(Date.now() + 86_400_001);
  await onBLater.reportError('today');
  await onBLater.flushErrorReports();
  expect(messagesSent()).toEqual(['today']);
});

test('lets a fatal error go on to end the app, whether or not its report got away', async () => {
  const { installErrorReporter } = await startedApp();
  installErrorReporter();
  const passOn = jest.fn();
  mockUncaught.listener?.(new Error('sent at once'), true, passOn);
  await jest.advanceTimersByTimeAsync(0);
  expect(passOn).toHaveBeenCalledTimes(1);
  answers = ['silence'];
  mockUncaught.listener?.(new Error('no answer'), true, passOn);
  await jest.advanceTimersByTimeAsync(599);
  expect(passOn).toHaveBeenCalledTimes(1);
  await jest.advanceTimersByTimeAsync(1);
  expect(passOn).toHaveBeenCalledTimes(2);
});
