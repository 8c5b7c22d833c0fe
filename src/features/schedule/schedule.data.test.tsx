import { act, waitFor } from '@testing-library/react-native';
import type { ScheduleDto } from '@/contracts/schedules';
import { scheduleItem } from '@/contracts/schedules.fixture';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { hear, renderAppHook } from '@/core/render-app.fixture';
import { scheduleKeys } from '@/features/work/cache-keys';
import { patchCachedSchedules, strikeOut } from '@/features/work/days/cached-schedules.data';
import { refreshAgenda } from '@/features/work/refresh.data';
import { findSchedule, useConflicts, useScheduleItem } from './schedule.data';

const week = scheduleKeys.range('a', 'b');
const month = scheduleKeys.range('a', 'c');

const titles = () =>
  [week, month].map((key) => queryClient.getQueryData<ScheduleDto[]>(key)?.map(({ title }) => title));

test('an item out of a list that no screen shows is read again, when it opens and at news of it', async () => {
  queryClient.setQueryData(week, [scheduleItem({ title: '昨天' })], { updatedAt: Date.now() - 60_000 });
  let title = '今天';
  const calls = fakeSite({ 'GET /schedules?from=a&to=b': () => ({ body: [scheduleItem({ title })] }) });
  const { result } = renderAppHook(() => useScheduleItem('s1').item?.title);
  expect(result.current).toBe('昨天');
  await waitFor(() => expect(result.current).toBe('今天'));
  title = '改期';
  await hear({ type: 'work.object.updated', objectType: 'schedule', objectId: 's1' });
  await waitFor(() => expect(result.current).toBe('改期'));
  expect(calls).toHaveLength(2);
});

test('an item that no list holds is looked for, further and further away', async () => {
  const DAY_MS = 86_400_000;
  const spans: number[] = [];
  /** What stands in the calendar of so many days; null when the line is cut. */
  let calendar: (days: number) => ScheduleDto[] | null = (days) => (days > 100 ? [scheduleItem()] : []);
  globalThis.fetch = async (url) => {
    const { searchParams } = new URL(String(url));
    const days = (Date.parse(searchParams.get('to')!) - Date.parse(searchParams.get('from')!)) / DAY_MS;
    spans.push(days);
    const items = calendar(days);
    if (!items) throw new TypeError('Network request failed');
    return new Response(JSON.stringify(items));
  };
  const { result } = renderAppHook(() => useScheduleItem('s1'));
  await waitFor(() => expect(result.current.item?.id).toBe('s1'));
  expect(spans).toEqual([62, 732]);

  // What has shown stays until the site says that it is gone.
  calendar = () => null;
  await act(async () => void refreshAgenda(queryClient));
  expect(result.current).toMatchObject({ missing: false, item: { id: 's1' } });
  calendar = () => [];
  void refreshAgenda(queryClient);
  await waitFor(() => expect(result.current).toMatchObject({ missing: true, item: null }));
});

test('an entry whose time can’t be read is in no list, and takes none of the others with it', async () => {
  const body = [scheduleItem({ id: 'odd', startAt: 'soon' }), scheduleItem()];
  globalThis.fetch = async () => new Response(JSON.stringify(body));
  expect([await findSchedule('odd'), (await findSchedule('s1'))?.id]).toEqual([null, 's1']);
});

test('a change shows in every list before any is fetched again', () => {
  queryClient.setQueryData(week, [scheduleItem(), scheduleItem({ id: 's2' })]);
  queryClient.setQueryData(month, [scheduleItem()]);
  queryClient.setQueryData(scheduleKeys.focus('s1'), scheduleItem());
  queryClient.setQueryData(scheduleKeys.focus('gone'), null);
  patchCachedSchedules(queryClient, ({ id }) => id === 's1', { title: '写月报' });
  expect(titles()).toEqual([['写月报', '写周报'], ['写月报']]);
  expect(queryClient.getQueryData(scheduleKeys.focus('s1'))).toMatchObject({ title: '写月报' });
  expect(queryClient.getQueryData(scheduleKeys.focus('gone'))).toBeNull();
  expect(queryClient.getQueryState(week)?.isInvalidated).toBe(true);
});

test('what is cancelled is struck out by its own id or its meeting’s', () => {
  const copy = scheduleItem({ id: 's2', source: 'meeting', sourceMeetingId: 'm1' });
  queryClient.setQueryData(week, [scheduleItem(), copy, scheduleItem({ id: 's3' })]);
  for (const id of ['s1', 'm1']) strikeOut(queryClient, id);
  const statuses = queryClient.getQueryData<ScheduleDto[]>(week)?.map(({ status }) => status);
  expect(statuses).toEqual(['cancelled', 'cancelled', 'active']);
});

test('a clash is told at once, and then whenever the time has come to rest', async () => {
  jest.useFakeTimers();
  const calls = fakeSite();
  const at = (hour: number) => new Date(Date.UTC(2027, 0, 4, hour));
  const { rerender } = renderAppHook((hour: number) => useConflicts({ start: at(hour), end: at(10) }), 9 as number);
  for (const hour of [6, 7, 8]) {
    rerender(hour);
    await act(() => jest.advanceTimersByTimeAsync(300));
  }
  await act(() => jest.advanceTimersByTimeAsync(400));
  rerender(11);
  await act(() => jest.advanceTimersByTimeAsync(400));
  jest.useRealTimers();
  const asked = routesOf(calls).map((route) => /startAt=[^&]*T(\d\d)/.exec(route)?.[1]);
  expect(asked).toEqual(['09', '08']);
});
