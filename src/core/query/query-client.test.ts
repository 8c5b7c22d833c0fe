import { QueryObserver } from '@tanstack/react-query';
import { ZodError } from 'zod';
import { ApiError, request } from '@/core/http/client';
import { fakeSite, type Route, routesOf } from '@/core/http/fake-site.fixture';
import { clearQueryCache, queryClient, retryFailedReads, watchForLine } from './query-client';

test.each([
  [new ApiError('NOT_FOUND', '', 404), 1],
  [new ZodError([]), 1],
  [new ApiError('NETWORK', '', 0), 4],
  [new ApiError('INTERNAL', '', 502), 4],
])('%j is tried %i times', async (error, times) => {
  jest.useFakeTimers();
  const queryFn = jest.fn().mockRejectedValue(error);
  // Fetches without a screen are not retried unless they say so.
  const { retry } = queryClient.getDefaultOptions().queries!;
  const outcome = queryClient.fetchQuery({ queryKey: ['x'], queryFn, retry }).catch((failure) => failure);
  await jest.advanceTimersByTimeAsync(7000);
  expect(await outcome).toBe(error);
  expect(queryFn).toHaveBeenCalledTimes(times);
  jest.useRealTimers();
});

test.each([
  ['has failed', false],
  ['waits for its next try', 3],
])('what lacked a line and %s is read again once there is one, and what was refused is not', async (_, retry) => {
  const errors = [new ApiError('NETWORK', '', 0), new ApiError('NOT_FOUND', '', 404)];
  const reads = errors.map((error) => jest.fn().mockRejectedValue(error));
  const stops = reads.map((queryFn, index) =>
    new QueryObserver(queryClient, { queryKey: ['read', index], queryFn, retry }).subscribe(() => {}),
  );
  await new Promise((done) => setTimeout(done, 10));
  void retryFailedReads();
  await new Promise((done) => setTimeout(done, 10));
  expect(reads.map(({ mock }) => mock.calls.length)).toEqual([2, 1]);
  for (const stop of stops) stop();
  queryClient.clear();
});

test('what a short cut kept from being read is there soon after it, though no socket broke', async () => {
  jest.useFakeTimers();
  let line: Route = 'offline';
  const calls = fakeSite({ 'GET /site': () => (line === 'offline' ? line : {}), 'GET /task': () => line as 'offline' });
  const stopWatch = watchForLine();
  const queryFn = () => request('GET', '/task');
  const leave = new QueryObserver(queryClient, { queryKey: ['task'], queryFn }).subscribe(() => {});
  await jest.advanceTimersByTimeAsync(20_000);
  // Meanwhile the failure stands, and with it what one can press.
  expect(queryClient.getQueryState(['task'])?.status).toBe('error');
  line = { body: 'there' };
  await jest.advanceTimersByTimeAsync(5000);
  expect(queryClient.getQueryData(['task'])).toBe('there');

  calls.length = 0;
  await jest.advanceTimersByTimeAsync(60_000);
  expect(calls).toEqual([]);

  // One address fails though the site is there: that is asked for ever more rarely.
  line = { text: 'half an ans' };
  void queryClient.refetchQueries({ queryKey: ['task'] });
  await jest.advanceTimersByTimeAsync(600_000);
  expect(routesOf(calls).filter((route) => route === 'GET /task').length).toBeLessThan(60);
  leave();
  stopWatch();
  queryClient.clear();
  jest.useRealTimers();
});

test('clearing keeps exactly the key that it is told to', async () => {
  for (const key of [['session'], ['session', 'devices'], ['chats']]) queryClient.setQueryData(key, 1);
  await clearQueryCache({ keep: ['session'] });
  expect(queryClient.getQueriesData({})).toEqual([[['session'], 1]]);
  await clearQueryCache();
  expect(queryClient.getQueriesData({})).toEqual([]);
});
