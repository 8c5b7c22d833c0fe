import { fakeSite } from '@/core/http/fake-site.fixture';
import type { Server } from './site-model';
import type * as Store from './site-store';
import type * as Token from './token';

const own: Server = {
  id: 'site-10.0.0.5',
  kind: 'on_prem',
  region: 'cn',
  displayName: 'Acme',
  webUrl: 'http://10.0.0.5',
  apiUrl: 'http://10.0.0.5',
};
const listed = (apiUrl: string) => ({ id: 'hk', region: 'hk', displayName: '香港', webUrl: apiUrl, apiUrl });
const list = (apiUrl: string) => ({ v: 1, servers: [listed(apiUrl)] });

/** What a start of the app finds on this device. */
async function start(): Promise<typeof Store & typeof Token> {
  jest.resetModules();
  const store: typeof Store = require('./site-store');
  const token: typeof Token = require('./token');
  await store.loadServer();
  return { ...store, ...token };
}

beforeEach(() => localStorage.clear());

test('a new device has a site, but nobody chose it', async () => {
  localStorage.setItem('vl.server', '{"id":"broken"}');
  localStorage.setItem('vl.servers', 'not JSON');
  const app = await start();
  expect(app.hasChosenServer()).toBe(false);
  expect(app.knownServers()).toBe(app.BAKED_SERVERS);
  expect(app.BAKED_SERVERS).toContain(app.getServer());
});

test('the choice holds for the next start, with the address of the newest list', async () => {
  const app = await start();
  const heard: string[] = [];
  app.onServerChange((change) => heard.push(`${change} ${app.getServer().apiUrl}`));
  await app.setServer(app.BAKED_SERVERS[0]!);
  fakeSite({ 'GET /servers.json': { body: list('https://moved.example') } });
  await Promise.all([app.refreshKnownServers(), app.refreshKnownServers()]);
  expect(heard).toEqual([`choice ${app.BAKED_SERVERS[0]!.apiUrl}`, 'list https://moved.example']);
  expect((await start()).getServer().apiUrl).toBe('https://moved.example');

  await (await start()).setServer(own);
  expect((await start()).getServer()).toEqual(own);
});

test('asks the second address for the list when the first one fails, and keeps what it knows when both do', async () => {
  const app = await start();
  const calls = fakeSite({
    'GET /servers.json': ({ url }) =>
      url.includes('.cn.') ? { body: list('https://new.example') } : { text: '<html>' },
  });
  await app.refreshKnownServers();
  expect(calls).toHaveLength(2);
  fakeSite({ 'GET /servers.json': 'offline' });
  await app.refreshKnownServers();
  expect(app.knownServers().map(({ apiUrl }) => apiUrl)).toEqual(['https://new.example']);
});

test('whoever was signed in when there was only one site stays so', async () => {
  localStorage.setItem('secure:vl.session', 'old-token');
  localStorage.setItem('vl.session', '{"employeeId":"lin"}');
  localStorage.setItem('vl.query-cache', '{}');
  const app = await start();
  expect([app.hasChosenServer(), app.getServer().id, await app.getToken()]).toEqual([true, 'hk', 'old-token']);
  expect(localStorage.getItem('vl.session:hk')).toBe('{"employeeId":"lin"}');
  for (const key of ['secure:vl.session', 'vl.session', 'vl.query-cache']) expect(localStorage.getItem(key)).toBeNull();
});

test('a token belongs to its site, also while it is being read', async () => {
  const app = await start();
  const hk = app.getServer();
  await app.setToken('hk-token');
  await app.setServer(own);
  expect([app.peekToken(), await app.getToken()]).toEqual([null, null]);
  await app.setServer(hk);
  const reading = app.getToken();
  await app.setServer(own);
  expect([await reading, app.peekToken()]).toEqual(['hk-token', null]);
});

test('a token written while the old one is being read wins', async () => {
  const app = await start();
  const reading = app.getToken();
  await app.setToken('new-token');
  expect([await reading, await app.getToken()]).toEqual(['new-token', 'new-token']);
});
