import { QueryClient } from '@tanstack/react-query';
import { ApiError } from '@/core/http/client';
import { BAKED_SERVERS, setServer } from '@/core/site/site-store';
import { ALWAYS, forgetStoredCache, holdsStoredData, restoreCache, saveCacheOnChange } from './stored-cache';

const [hk, cn] = BAKED_SERVERS;
let queryClient: QueryClient;
let stop = () => {};

const stored = (siteId: string): string => localStorage.getItem(`vl.query-cache:${siteId}`) ?? '';

async function restored(): Promise<QueryClient> {
  const next = new QueryClient();
  await restoreCache(next);
  return next;
}

beforeEach(async () => {
  jest.useFakeTimers();
  localStorage.clear();
  await setServer(hk!);
  queryClient = new QueryClient();
  stop = saveCacheOnChange(queryClient);
});
afterEach(() => {
  jest.restoreAllMocks();
  stop();
  jest.useRealTimers();
});

test('the next start shows what was there, but for what must not stay on the device', async () => {
  await queryClient.fetchQuery({ queryKey: ['site'], queryFn: () => 'secret', meta: { persist: false } });
  await queryClient.fetchQuery({ queryKey: ['bad'], queryFn: () => Promise.reject(), retry: false }).catch(() => {});
  queryClient.setQueryData(['chats'], ['first']);
  await jest.advanceTimersByTimeAsync(2000);
  expect((await restored()).getQueriesData({})).toEqual([[['chats'], ['first']]]);

  jest.setSystemTime(Date.now() + 86_400_001);
  expect((await restored()).getQueriesData({})).toEqual([]);
  expect(stored('hk')).toBe('');
});

test.each([
  ['for want of a line', new ApiError('NETWORK', '', 0), { data: 'first', status: 'success', isInvalidated: true }],
  ['as it was taken away', new ApiError('FORBIDDEN', '', 403), undefined],
])('what could not be read again %s', async (_, error, kept) => {
  const read = (queryFn: () => Promise<string>) =>
    queryClient.fetchQuery({ queryKey: ['chats'], queryFn, retry: false });
  await read(() => Promise.resolve('first'));
  await read(() => Promise.reject(error)).catch(() => {});
  await jest.advanceTimersByTimeAsync(2000);
  const state = (await restored()).getQueryState(['chats']);
  expect(state && { data: state.data, status: state.status, isInvalidated: state.isInvalidated }).toEqual(kept);
});

test.each([
  ['a moment ago', 0],
  ['by a clock that was ahead', -3 * 86_400_000],
])('what was read %s is read anew at the next start, but for what never changes again', async (_, passedMs) => {
  for (const key of ['colleagues', 'decided']) queryClient.setQueryData([key], 'first');
  await jest.advanceTimersByTimeAsync(2000);
  jest.setSystemTime(Date.now() + passedMs);
  const next = await restored();
  const read = (key: string, staleTime: number) =>
    next.fetchQuery({ queryKey: [key], queryFn: () => 'second', staleTime });
  expect(await read('colleagues', 86_400_000)).toBe('second');
  expect(await read('decided', Number.POSITIVE_INFINITY)).toBe('first');
});

test.each([
  ['of another build', (text: string) => text.replace(/"buster":"[^"]*"/, '"buster":"1"')],
  ['of another form', (text: string) => text.replace(/"state":\{/, '"state":null,"was":{')],
  ['cut off', (text: string) => text.slice(0, -9)],
])('starts without a copy %s, and keeps none', async (_, spoil) => {
  for (const kind of ['warn', 'error'] as const) jest.spyOn(console, kind).mockImplementation();
  queryClient.setQueryData(['chats'], ['first']);
  await jest.advanceTimersByTimeAsync(2000);
  localStorage.setItem('vl.query-cache:hk', spoil(stored('hk')));
  expect((await restored()).getQueriesData({})).toEqual([]);
  expect(stored('hk')).toBe('');
});

test('knows whether anything came back, since only then a start that fails is worth another one', async () => {
  queryClient.setQueryData(['session'], 'known before');
  await restoreCache(queryClient);
  expect(holdsStoredData()).toBe(false);
  queryClient.setQueryData(['chats'], ['first']);
  await jest.advanceTimersByTimeAsync(2000);
  await restored();
  expect(holdsStoredData()).toBe(true);
  await forgetStoredCache();
  expect(holdsStoredData()).toBe(false);
});

test('stores of long data only what is worth it, and asks for the rest', async () => {
  const toStore = (data: unknown) => (data as string[]).slice(-1);
  await queryClient.fetchQuery({ queryKey: ['chat'], queryFn: () => ['old', 'new'], meta: { toStore } });
  await jest.advanceTimersByTimeAsync(2000);
  expect((await restored()).getQueryState(['chat'])).toMatchObject({ data: ['new'], isInvalidated: true });
});

test('a change has only what changed written anew', async () => {
  const toStore = jest.fn((data) => data);
  const store = async (queryKey: string[], data: object) => {
    await queryClient.fetchQuery({ queryKey, queryFn: () => data, meta: { toStore } });
    await jest.advanceTimersByTimeAsync(2000);
  };
  await store(['long'], ['first']);
  await store(['short'], ['second']);
  await store(['short'], ['third']);
  expect(toStore.mock.calls).toEqual([[['first']], [['second']], [['third']]]);
  const next = await restored();
  expect([next.getQueryData(['long']), next.getQueryData(['short'])]).toEqual([['first'], ['third']]);
});

test('a write that waits across a change of site takes nothing along', async () => {
  queryClient.setQueryData(['chats'], ['of the first site']);
  await jest.advanceTimersByTimeAsync(1000);
  queryClient.clear();
  await setServer(cn!);
  queryClient.setQueryData(['chats'], ['of the second site']);
  await jest.advanceTimersByTimeAsync(1000);
  expect(stored('hk')).toBe('');
  expect(stored('cn')).toContain('of the second site');
  expect(stored('cn')).not.toContain('of the first site');
});

test('keeps the newest data when there is more than the store can hand back', async () => {
  for (const name of ['old', 'new', 'newest']) {
    queryClient.setQueryData([name], '字'.repeat(250_000));
    jest.advanceTimersByTime(1);
  }
  await jest.advanceTimersByTimeAsync(2000);
  expect(new TextEncoder().encode(stored('hk')).length).toBeLessThan(2 * 1024 * 1024);
  const keys = (await restored()).getQueriesData({}).map(([key]) => key);
  expect(keys).toEqual([['newest'], ['new']]);
});

test('keeps what a start without a line needs, however much is newer, and until it is over', async () => {
  const day = Date.now() + 86_400_000;
  for (const [name, neededUntil] of Object.entries({ tasks: ALWAYS, today: day, yesterday: Date.now() - 1 }))
    await queryClient.fetchQuery({ queryKey: [name], queryFn: () => name.repeat(20_000), meta: { neededUntil } });
  const read = async (client: QueryClient) => {
    for (let chat = 0; chat < 5; chat++) {
      jest.advanceTimersByTime(1);
      client.setQueryData(['chat', chat], '字'.repeat(130_000));
    }
    await jest.advanceTimersByTimeAsync(2000);
    return (await restored()).getQueriesData({}).map(([[name]]) => name);
  };
  const kept = ['tasks', 'today', 'chat', 'chat', 'chat'];
  expect(await read(queryClient)).toEqual(kept);
  // The next run looks only at chats.
  const next = await restored();
  stop();
  stop = saveCacheOnChange(next);
  expect(await read(next)).toEqual(kept);
});

test('keeps what is always needed before what was looked through for a moment', async () => {
  const day = Date.now() + 86_400_000;
  for (const [name, neededUntil] of Object.entries({ chats: ALWAYS, 'one filter': day, 'the next': day + 1 }))
    await queryClient.fetchQuery({ queryKey: [name], queryFn: () => '字'.repeat(250_000), meta: { neededUntil } });
  await jest.advanceTimersByTimeAsync(2000);
  expect((await restored()).getQueriesData({}).map(([[name]]) => name)).toEqual(['chats', 'the next']);
});
