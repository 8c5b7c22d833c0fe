import { scheduleItem } from '@/contracts/schedules.fixture';
import { EMPTY_RECURRENCE } from '@/features/work/repetition/recurrence';
import { changesOf, fieldsOf, itemEnvelope, newItemBody, patchOf, reachedFrom } from './schedule-body';

const fields = { ...fieldsOf(scheduleItem()), title: ' 写周报 ', location: '' };

test('only a series is told how much of it is meant, and only what repeats how', () => {
  expect(itemEnvelope('a', scheduleItem(), 'all')).not.toHaveProperty('scope');
  expect(itemEnvelope('a', scheduleItem({ seriesId: 'w', revision: 4 }), 'all')).toMatchObject({
    scope: 'all',
    expectedRevision: 4,
  });
  expect(newItemBody(fields, EMPTY_RECURRENCE)).not.toHaveProperty('recurrence');
  expect(newItemBody(fields, { ...EMPTY_RECURRENCE, freq: 'weekly' }).recurrence).toEqual({
    freq: 'weekly',
  });
});

test('an emptied place is sent as an empty text, and shows as none', () => {
  const changes = changesOf(scheduleItem(), { location: '' });
  expect([changes, patchOf(changes)]).toEqual([{ location: '' }, { location: null }]);
});

test.each([
  ['this', ['b']],
  ['following', ['b', 'c']],
  ['all', ['a', 'b', 'c']],
] as const)('a write to "%s" of a series reaches %j', (scope, reached) => {
  const weekly = (id: string, day: number) =>
    scheduleItem({ id, seriesId: 'w', startAt: new Date(2026, 5, day, 9).toISOString() });
  const items = [weekly('a', 3), weekly('b', 10), weekly('c', 17), scheduleItem({ id: 'lone' })];
  const ids = items.filter(reachedFrom(items[1]!, scope)).map(({ id }) => id);
  expect(ids).toEqual(reached);
});
