import { scheduleItem } from '@/contracts/schedules.fixture';
import { EMPTY_RECURRENCE } from '@/features/work/repetition/recurrence';
import { changeBody, fieldsOf, newItemBody, patchOf } from './schedule-body';

const fields = { ...fieldsOf(scheduleItem()), title: ' 写周报 ', location: '' };

test('only a series is told how much of it is meant, and only what repeats how', () => {
  expect(changeBody('a', scheduleItem(), fields, 'all')).not.toHaveProperty('scope');
  expect(changeBody('a', scheduleItem({ seriesId: 'w', revision: 4 }), fields, 'all')).toMatchObject({
    scope: 'all',
    expectedRevision: 4,
  });
  expect(newItemBody(fields, EMPTY_RECURRENCE)).not.toHaveProperty('recurrence');
  expect(newItemBody(fields, { ...EMPTY_RECURRENCE, freq: 'weekly' }).recurrence).toEqual({
    freq: 'weekly',
    weekdays: [3],
  });
});

test('an emptied place is sent as an empty text, and shows as none', () => {
  expect(changeBody('a', scheduleItem({ location: '三楼' }), fields, 'this')).toMatchObject({
    title: ' 写周报 ',
    location: '',
  });
  expect(patchOf(fields, 2)).toMatchObject({ location: null, revision: 2 });
});
