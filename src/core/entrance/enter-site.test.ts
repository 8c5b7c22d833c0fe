import type { SiteDescriptor } from '@/contracts/site';
import { setApiHandlers } from '@/core/http/client';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { setPendingTarget, takePendingTarget } from '@/core/links/pending-target';
import { queryClient } from '@/core/query/query-client';
import { tellLoss } from '@/core/session/confirm-leaving';
import { onSignedOut, sessionKey, signOut } from '@/core/session/session';
import { BAKED_SERVERS, getServer, setServer } from '@/core/site/site-store';
import { getToken, setToken } from '@/core/site/token';
import { getSocket } from '@/core/socket/socket';
import * as alerts from '@/platform/alert';
import { clearSuspendedNotice, fetchSiteDescriptor, noteSuspended, siteKeys, suspendedNotice } from './descriptor';
import { enterServer } from './enter-site';

jest.mock('expo-router', () => ({ router: {} }));

const [hk, cn] = BAKED_SERVERS;
const descriptor = {
  v: 1,
  deploymentKey: 'cn',
  kind: 'cloud',
  region: 'cn',
  displayName: '中国内地',
  webUrl: cn!.webUrl,
  apiUrl: cn!.apiUrl,
  status: 'active',
  statusMessage: null,
  features: { rtc: true },
  serverTime: '2026-03-09T02:15:30Z',
} satisfies SiteDescriptor;

beforeEach(async () => {
  queryClient.clear();
  clearSuspendedNotice();
  setApiHandlers({ suspended: noteSuspended, unauthorized: () => void signOut() });
  await setServer(hk!);
  await setToken('hk-token');
  queryClient.setQueryData(sessionKey, { employeeId: 'lin' });
});

test('switching signs out of the old site and leaves nothing of it, not even its suspension', async () => {
  setPendingTarget({ kind: 'href', href: '/chat?c=1' });
  noteSuspended('已停用');
  const calls = fakeSite({ 'POST /auth/logout': { status: 403, body: { code: 'SITE_SUSPENDED' } } });
  await enterServer(cn!, descriptor);
  expect(calls.map(({ url }) => url)).toEqual([`${hk!.apiUrl}/api/v1/auth/logout`]);
  expect([getServer().id, await getToken(), suspendedNotice.getState().message, takePendingTarget()]).toEqual([
    'cn',
    null,
    null,
    null,
  ]);
  const described = queryClient.getQueryCache().find({ queryKey: siteKeys.descriptor('cn') });
  expect([described?.state.data, described?.meta?.persist]).toEqual([descriptor, false]);
  await setServer(hk!);
  expect(await getToken()).toBeNull();
});

test.each([
  ['stays', 0, 'hk'],
  ['goes', 1, 'cn'],
])('whoever would lose what only this device holds is asked first, and %s', async (_, choice, site) => {
  let loss: string | null = '最后 00:05 的录音尚未上传';
  tellLoss(() => loss);
  const ask = jest.spyOn(alerts, 'showAlert').mockImplementation((...[, , buttons]) => buttons?.[choice]?.onPress?.());
  fakeSite();
  const hasGone = await enterServer(cn!, descriptor);
  expect([ask.mock.calls[0]![1], hasGone, getServer().id]).toEqual([expect.stringContaining(loss), choice === 1, site]);
  loss = null;
  ask.mockRestore();
});

test('choosing the current site again signs nobody out', async () => {
  const calls = fakeSite();
  await enterServer(hk!);
  expect([calls, await getToken()]).toEqual([[], 'hk-token']);
});

test('the same site with encryption is another one, to which nothing of the open line goes over', async () => {
  const open = { ...hk!, id: 'site-acme.lan', apiUrl: 'http://acme.lan' };
  const encrypted = { ...open, apiUrl: 'https://acme.lan' };
  fakeSite();
  await setServer(open);
  await setToken('open-token');
  const socket = getSocket();
  await enterServer(encrypted);
  expect([getServer().apiUrl, await getToken()]).toEqual(['https://acme.lan', null]);
  expect(getSocket()).not.toBe(socket);
});

test("a sign-out that already runs ends before the new site's token can be touched", async () => {
  fakeSite();
  let end = () => {};
  const stop = onSignedOut(
    () =>
      new Promise<void>((resolve) => {
        end = resolve;
      }),
  );
  void signOut();
  const switching = enterServer(cn!, descriptor);
  await new Promise((resolve) => setTimeout(resolve));
  expect(getServer().id).toBe('hk');
  end();
  await switching;
  stop();
  await setToken('cn-token');
  await setServer(hk!);
  expect(await getToken()).toBeNull();
});

describe('the description of a site', () => {
  test('is asked for without a token', async () => {
    const calls = fakeSite({ 'GET /site': { body: descriptor } });
    expect(await fetchSiteDescriptor('https://acme.example/')).toEqual(descriptor);
    expect(calls[0]!.url).toBe('https://acme.example/api/v1/site');
    expect(calls[0]!.headers).not.toHaveProperty('Authorization');
  });

  test.each([
    ['https://acme.example', 'offline', 'Trust anchor for certification path not found.', 'CERTIFICATE', 0],
    ['https://acme.example', 'offline', 'Hostname acme.example not verified:', 'CERTIFICATE', 0],
    ['https://acme.example', 'offline', 'Unable to resolve host', 'NETWORK', 0],
    ['http://acme.example', 'offline', 'Trust anchor', 'NETWORK', 0],
    ['https://acme.example', { status: 404, text: '<html>' }, '', 'NOT_VELMORA', 404],
    ['https://acme.example', { body: { v: 1 } }, '', 'NOT_VELMORA', 200],
  ] as const)('of %s, answered %j (%s)', async (address, answer, reason, code, status) => {
    const fail = () => {
      throw new TypeError(`fetch failed: ${reason}`);
    };
    fakeSite({ 'GET /site': answer === 'offline' ? fail : answer });
    await expect(fetchSiteDescriptor(address)).rejects.toMatchObject({ code, status });
  });
});
