import type { ScheduleDto } from '@/contracts/schedules';
import { scheduleItem } from '@/contracts/schedules.fixture';
import {
  agendaSections,
  dayMarks,
  findInLists,
  isMultiDay,
  itemsByDay,
  statusOf,
  visibleItems,
} from './schedule-items';

const at = (day: number, hour: number, minute = 0) => new Date(2026, 5, day, hour, minute).toISOString();
const item = (id: string, startAt: string, endAt: string, given: Partial<ScheduleDto> = {}) =>
  scheduleItem({ id, startAt, endAt, ...given });
const idsByDay = (items: ScheduleDto[], from: Date, to: Date) =>
  [...itemsByDay(items, from.getTime(), to.getTime())].map(([day, ofDay]) => [day, ofDay.map(({ id }) => id)]);

test('an item belongs to every day that it touches', () => {
  const items = [
    item('to midnight', at(3, 23), at(4, 0)),
    item('days', at(2, 9), at(4, 9)),
    item('moment', at(4, 0), at(4, 0)),
    item('before', at(2, 9), at(2, 10)),
  ];
  expect(idsByDay(items, new Date(2026, 5, 3), new Date(2026, 5, 5, 23))).toEqual([
    ['2026-06-03', ['days', 'to midnight']],
    ['2026-06-04', ['days', 'to midnight', 'moment']],
    ['2026-06-05', []],
  ]);
  expect(items.map(isMultiDay)).toEqual([true, true, false, false]);
});

test('a day marks its first three items and counts the others', () => {
  const items = [1, 2, 3, 4, 5].map((hour) =>
    item(`${hour}`, at(3, hour), at(3, hour + 1), { source: hour === 2 ? 'meeting' : 'approval' }),
  );
  expect(dayMarks(items)).toEqual({ marks: ['schedule', 'meeting', 'schedule'], overflow: 2 });
  expect(dayMarks(items.slice(0, 3)).overflow).toBe(0);
  expect(dayMarks([...items, ...items, ...items])).toMatchObject({ marks: { length: 2 }, overflow: 13 });
  const inNarrow = [3, 5, 11, 12].map((count) => dayMarks([...items, ...items, ...items].slice(0, count), true));
  expect(inNarrow.map(({ marks, overflow }) => [marks.length, overflow])).toEqual([
    [3, 0],
    [2, 3],
    [2, 9],
    [1, 11],
  ]);
  const { personal, meetings } = agendaSections(items);
  expect([personal, meetings].map((list) => list.map(({ id }) => id))).toEqual([['1', '3', '4', '5'], ['2']]);
});

test('nothing cancelled shows, and a filter leaves one kind', () => {
  const items = [
    item('own', at(3, 9), at(3, 10)),
    item('meeting', at(3, 9), at(3, 10), { source: 'meeting' }),
    item('cancelled', at(3, 9), at(3, 10), { status: 'cancelled' }),
  ];
  const shown = (['all', 'schedule', 'meeting'] as const).map((filter) =>
    visibleItems(items, filter).map(({ id }) => id),
  );
  expect(shown).toEqual([['own', 'meeting'], ['own'], ['meeting']]);
});

test('an item is in progress up to its very end', () => {
  const hour = scheduleItem();
  const [start, end] = [hour.startAt, hour.endAt].map(Date.parse);
  const states = [start! - 1, start!, end!, end! + 1].map((now) => statusOf(hour, now).key);
  expect(states).toEqual(['pending', 'in_progress', 'in_progress', 'completed']);
});

// These run in New York, half a day behind the enterprise.
test.each([
  ['entered at the enterprise from ten to eleven', '2026-06-03T10:00+08:00', '2026-06-03T11:00+08:00'],
  ['entered there late in the evening', '2026-06-03T23:00+08:00', '2026-06-04T00:00+08:00'],
  ['begun and ended at its midnights', '2026-06-03T00:00+08:00', '2026-06-04T00:00+08:00'],
  ['begun and ended at the midnights here', '2026-06-03T00:00-04:00', '2026-06-04T00:00-04:00'],
])('a whole day that was %s lasts until it is over, and stays on its day', (_, startAt, endAt) => {
  const day = item('day', startAt, endAt, { allDay: true });
  expect(idsByDay([day], new Date(2026, 5, 2), new Date(2026, 5, 4, 23))).toEqual([
    ['2026-06-02', []],
    ['2026-06-03', ['day']],
    ['2026-06-04', []],
  ]);
  const states = [at(2, 23), at(3, 0), at(3, 23), at(4, 0)].map((now) => statusOf(day, Date.parse(now)).key);
  expect(states).toEqual(['pending', 'in_progress', 'in_progress', 'completed']);
});

test('the list that was fetched last knows best', () => {
  const [old, late] = [scheduleItem({ title: '旧', updatedAt: '2027' }), scheduleItem({ title: '新' })];
  const lists = [
    { data: undefined, updatedAt: 9 },
    { data: [late], updatedAt: 5 },
    { data: [old], updatedAt: 2 },
  ];
  expect(findInLists(lists, 's1')).toBe(late);
  expect(findInLists(lists, 's2')).toBeNull();
});
