import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { meeting } from '@/contracts/meetings.fixture';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { hear } from '@/core/render-app.fixture';
import { meetingKeys } from '../cache-keys';
import { refreshMeeting, useMeeting, useMeetingAccounts } from './meetings.data';

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  queryClient.clear();
  jest.useRealTimers();
});

const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

test('a meeting is asked for again while the site works on it, and then no more', async () => {
  const states = ['queued', 'processing', 'ready'] as const;
  const calls = fakeSite({
    'GET /meetings/m1': () => ({ body: meeting({ transcriptStatus: states[calls.length - 1] ?? 'ready' }) }),
  });
  const { result } = renderHook(() => useMeeting('m1'), { wrapper });
  await pass(30_000);
  expect(calls).toHaveLength(3);
  expect(result.current.data?.transcriptStatus).toBe('ready');
});

test('a meeting that changes while it is first read shows as it is then, on whichever screen', async () => {
  let answer = () => {};
  const first = new Promise<void>((done) => {
    answer = done;
  });
  const calls = fakeSite({
    'GET /meetings/m1': async () => {
      if (calls.length > 1) return { body: meeting({ location: '顶楼' }) };
      await first;
      return { body: meeting({ location: '一楼' }) };
    },
  });
  const { result } = renderHook(() => useMeeting('m1'), { wrapper });
  await pass(0);
  await hear({ type: 'work.object.updated', objectType: 'meeting', objectId: 'm1' });
  answer();
  await pass(0);
  expect(result.current.data?.location).toBe('顶楼');
});

test('a link to a meeting called "accounts" finds no accounts', async () => {
  fakeSite({ 'GET /meeting-accounts': { body: [] } });
  const accounts = renderHook(() => useMeetingAccounts(), { wrapper });
  await pass(0);
  expect(accounts.result.current.data).toEqual([]);
  const { result } = renderHook(() => useMeeting('accounts'), { wrapper });
  await pass(0);
  expect([result.current.data, result.current.isError]).toEqual([undefined, true]);
});

test('a write to one meeting leaves the others alone', async () => {
  const keys = [
    meetingKeys.meeting('a'),
    meetingKeys.minutes('a'),
    ['schedule', 'june'],
    meetingKeys.meeting('b'),
    meetingKeys.accounts,
  ];
  for (const key of keys) queryClient.setQueryData(key, {});
  await refreshMeeting(queryClient, 'a');
  expect(keys.map((key) => queryClient.getQueryState(key)?.isInvalidated)).toEqual([true, true, true, false, false]);
});
