import type { Server } from '@/core/site/site-model';
import { setServer } from '@/core/site/site-store';
import { setToken } from '@/core/site/token';
import { setLocale } from '@/i18n/locale';
import { ApiError, api, apiUrl, pathId, request, setApiHandlers } from './client';
import { fakeSite } from './fake-site.fixture';

const siteAt = (host: string): Server => ({
  id: host,
  kind: 'on_prem',
  region: 'hk',
  displayName: host,
  webUrl: `https://${host}`,
  apiUrl: `https://${host}`,
});

const reactions = { unauthorized: jest.fn(), doubted: jest.fn(), outdated: jest.fn(), suspended: jest.fn() };
setApiHandlers(reactions);

beforeEach(async () => {
  jest.clearAllMocks();
  await setServer(siteAt('one.example'));
  await setToken('token-one');
});

const failureOf = (call: Promise<unknown>): Promise<ApiError> =>
  call.then(
    () => {
      throw new Error('It did not fail');
    },
    (error: ApiError) => error,
  );

test('a path becomes an address of the current site', () => {
  expect(apiUrl('files?x=1')).toBe('https://one.example/api/v1/files?x=1');
  expect(apiUrl('/files')).toBe('https://one.example/api/v1/files');
  expect(apiUrl('/api/v2/files')).toBe('https://one.example/api/v2/files');
});

test('says who calls, and sends a body only where there is one', async () => {
  const calls = fakeSite({ 'POST /auth/logout': { status: 204 }, 'GET /files': { body: { items: [] } } });
  expect(await api.post('/auth/logout')).toBeUndefined();
  expect(await request('GET', '/files')).toEqual({ items: [] });
  expect(calls[0]!.headers).toMatchObject({
    'X-Client': 'android',
    'X-Client-Version': '1.0.0',
    Authorization: 'Bearer token-one',
    'Content-Type': 'application/json',
  });
  expect(calls[0]!.body).toEqual({});
  expect(calls[1]!.headers).not.toHaveProperty('Content-Type');
});

test('a site never gets the token of another one that was current when the call began', async () => {
  const calls = fakeSite({ 'GET /files': { body: [] } });
  const call = request('GET', '/files');
  await setServer(siteAt('two.example'));
  await call;
  expect(calls[0]).toMatchObject({
    url: 'https://one.example/api/v1/files',
    headers: { Authorization: 'Bearer token-one' },
  });
});

test.each([
  [{ status: 200, text: '' }, null],
  [{ status: 200, text: '<html>' }, ['NETWORK', 0, '网络连接失败，请检查网络后重试']],
  [{ status: 502, text: '<html>' }, ['INTERNAL', 502, '系统繁忙，请稍后重试']],
  [{ status: 404, body: {} }, ['ERROR', 404, '系统繁忙，请稍后重试']],
  // The page of a gateway is no word of the site.
  [{ status: 404, text: '<html>' }, ['INTERNAL', 404, '系统繁忙，请稍后重试']],
  [{ status: 403, text: '' }, ['INTERNAL', 403, '系统繁忙，请稍后重试']],
  // What is too large for it stays so.
  [{ status: 413, text: '<html>' }, ['ERROR', 413, '系统繁忙，请稍后重试']],
  [{ status: 503, body: { code: 'ERROR', message: '' } }, ['ERROR', 503, '系统繁忙，请稍后重试']],
  [{ status: 409, body: { code: 'REVISION_CONFLICT', message: '已被修改' } }, ['REVISION_CONFLICT', 409, '已被修改']],
  [
    {
      status: 400,
      body: {
        code: 'VALIDATION_FAILED',
        message: 'Invalid input',
        details: [{ message: 'Required' }, { message: '请输入名称' }],
      },
    },
    ['VALIDATION_FAILED', 400, '请输入名称'],
  ],
  [
    { status: 400, body: { code: 'VALIDATION_FAILED', message: 'Invalid input', details: [null, { message: 'No' }] } },
    ['VALIDATION_FAILED', 400, 'Invalid input'],
  ],
  [{ status: 400, body: { code: 400, message: ['title is too long'] } }, ['ERROR', 400, '系统繁忙，请稍后重试']],
  [{ status: 200, text: '{"items":[{"id"' }, ['NETWORK', 0, '网络连接失败，请检查网络后重试']],
  ['offline' as const, ['NETWORK', 0, '网络连接失败，请检查网络后重试']],
])('the answer %j', async (answer, failure) => {
  fakeSite({ 'GET /x': answer });
  if (!failure) return expect(await request('GET', '/x')).toBeNull();
  const error = await failureOf(request('GET', '/x'));
  expect(error).toBeInstanceOf(ApiError);
  expect([error.code, error.status, error.message]).toEqual(failure);
});

test('what is wrong with an input is told in the language of the app', async () => {
  await setLocale('en');
  const body = { code: 'VALIDATION_FAILED', message: 'Invalid input', details: [{ message: '请输入密码' }] };
  fakeSite({ 'GET /x': { status: 400, body } });
  expect((await failureOf(request('GET', '/x'))).message).toBe('Enter your password');
  await setLocale('zh-Hans');
});

describe('what an answer means for the whole app', () => {
  const answers = [
    { answer: { status: 401 }, set: ['unauthorized'] },
    { answer: { status: 401, text: '<html>' }, set: ['doubted'] },
    { answer: { status: 401, text: '' }, set: ['doubted'] },
    { answer: { status: 426, text: '' }, set: ['outdated'] },
    { answer: { status: 426, text: '<html>' }, set: [] },
    { answer: { status: 400, body: { code: 'CLIENT_OUTDATED' } }, set: ['outdated'] },
    { answer: { status: 403, body: { code: 'SITE_SUSPENDED', message: '已停用' } }, set: ['suspended'] },
    { answer: { status: 401, body: { code: 'SITE_SUSPENDED' } }, set: ['unauthorized', 'suspended'] },
    { answer: { status: 500 }, set: [] },
  ];
  const setOff = () => Object.entries(reactions).flatMap(([name, { mock }]) => (mock.calls.length ? [name] : []));

  test.each(answers)('$answer sets off $set', async ({ answer, set }) => {
    fakeSite({ 'GET /x': answer });
    await failureOf(request('GET', '/x'));
    expect(setOff()).toEqual(set);
    if (set.includes('suspended')) expect(reactions.suspended).toHaveBeenCalledWith(answer.body?.message ?? null);
  });

  test('is told without words where a proxy has put something else in their place', async () => {
    for (const body of [{ message: { error: 'expired' } }, { code: 'SITE_SUSPENDED', message: ['closed'] }]) {
      fakeSite({ 'GET /x': { status: 401, body } });
      await failureOf(request('GET', '/x'));
    }
    expect([reactions.unauthorized.mock.calls, reactions.suspended.mock.calls]).toEqual([[[null], [null]], [[null]]]);
  });

  test('is nothing once its site was left', async () => {
    fakeSite({
      'GET /x': async () => {
        await setServer(siteAt('two.example'));
        return { status: 401, body: { code: 'SITE_SUSPENDED', message: '已停用' } };
      },
    });
    expect((await failureOf(request('GET', '/x'))).message).toBe('已停用');
    expect(setOff()).toEqual([]);
  });

  test('is no end of a sign-in where there was none', async () => {
    await setToken(null);
    fakeSite({ 'POST /auth/login': { status: 401 } });
    await failureOf(api.post('/auth/login'));
    expect(setOff()).toEqual([]);
  });

  test('does not sign out whoever has signed in again meanwhile', async () => {
    fakeSite({
      'GET /x': async () => {
        await setToken('token-two');
        return { status: 401 };
      },
    });
    expect((await failureOf(request('GET', '/x'))).status).toBe(401);
    expect(setOff()).toEqual([]);
  });
});

test('gives up when the time is over or the caller does', async () => {
  fakeSite({ 'GET /slow': () => new Promise(() => {}) });
  expect((await failureOf(request('GET', '/slow', undefined, { timeoutMs: 1 }))).code).toBe('NETWORK');
  const caller = new AbortController();
  const call = failureOf(request('GET', '/slow', undefined, { signal: caller.signal }));
  caller.abort();
  expect((await call).code).toBe('NETWORK');
});

test('an id stays one component of a path', () => {
  expect(pathId('11111111-1111-1111-1111-111111111111')).toBe('11111111-1111-1111-1111-111111111111');
  expect(pathId('../auth/logout?x#y')).toBe('..%2Fauth%2Flogout%3Fx%23y');
  for (const id of ['', '.', '..', '😀'.slice(1)]) expect(() => pathId(id)).toThrow(ApiError);
});
