import type { SiteDescriptor } from '@/contracts/site';
import { request, setApiHandlers } from '@/core/http/client';
import { fakeSite, type Route } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { sessionKey } from '@/core/session/session';
import { setToken } from '@/core/site/token';
import { settleDoubtedSignIn } from './doubted-sign-in';

const page = { status: 401, text: '<html>' };
const site: SiteDescriptor = {
  v: 1,
  deploymentKey: 'hk',
  kind: 'cloud',
  region: 'hk',
  displayName: '香港',
  webUrl: 'https://hk.example',
  apiUrl: 'https://hk.example',
  status: 'active',
  statusMessage: null,
  features: { rtc: true },
};

test.each<[string, Record<string, Route>, number]>([
  ['a gateway that lets nobody through leaves them signed in', { 'GET /site': page, 'GET /auth/session': page }, 0],
  ['so does one that stood before the site for a moment', { 'GET /site': { body: site }, 'GET /auth/session': {} }, 0],
  ['one that speaks for the site ends it', { 'GET /site': { body: site }, 'GET /auth/session': page }, 1],
])('%s', async (_, routes, ends) => {
  fakeSite({ ...routes, 'GET /tasks': page });
  await setToken('lin-token');
  queryClient.setQueryData(sessionKey, { employeeId: 'lin' });
  const end = jest.fn();
  let settled: Promise<void> | undefined;
  setApiHandlers({
    doubted: () => {
      settled ??= settleDoubtedSignIn(end);
    },
  });
  await expect(request('GET', '/tasks')).rejects.toThrow();
  await settled;
  expect(end).toHaveBeenCalledTimes(ends);
});
