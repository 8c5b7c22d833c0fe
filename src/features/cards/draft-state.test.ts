import type { DraftDto } from '@/contracts/cards';
import { cardActionBody, confirmBody } from './card-actions';
import { cardOf, draftOf } from './draft.fixture';
import { draftState, isTooLate, settledLabel } from './draft-state';

const audience = [{ label: '公告对象', value: '全员' }];

test.each<[Partial<DraftDto>, object]>([
  [{}, { mode: 'open', status: { source: '待确认' }, done: '已创建' }],
  [
    { status: 'confirming', operation: 'modify', objectId: 't1' },
    { mode: 'open', status: { source: '待确认修改' } },
  ],
  [{ objectType: 'relay' }, { hint: '确认后发送。', done: '已发送' }],
  [
    { objectType: 'relay', fields: audience },
    { hint: '确认后发布。', done: '已发布' },
  ],
  [{ operation: 'act', actionKey: 'approve' }, { status: { source: '待确认{action}', action: '同意' } }],
  [
    { operation: 'act', actionKey: 'toString' },
    { status: { source: '待确认' }, done: '已提交' },
  ],
  [{ operation: 'constructor' }, { status: { source: '待确认' }, hint: '确认后才会真正创建。' }],
  // What a change was meant for is still there when the change was dropped.
  [{ status: 'superseded', operation: 'modify', objectId: 't1' }, { mode: 'live' }],
  [{ status: 'confirmed', objectType: 'delegation', objectId: 'r1' }, { mode: 'delegated' }],
  [{ status: 'confirmed', objectType: 'delegation' }, { mode: 'dead' }],
  [{ status: 'confirmed', objectType: 'email' }, { mode: 'sent' }],
  [{ status: 'confirmed', objectType: 'relay', objectId: 'r1' }, { mode: 'dead' }],
])('a draft %j shows as %j', (given, state) => {
  expect(draftState(draftOf(given))).toMatchObject(state);
});

test.each<[Partial<DraftDto>, string]>([
  [{ status: 'cancelled' }, '已取消'],
  [{ status: 'cancelled', operation: 'cancel' }, '已保留'],
  [{ status: 'cancelled', operation: 'act', actionKey: 'cancel' }, '已保留'],
  [{ status: 'superseded', objectId: 't1' }, '已废弃'],
  [{ status: 'confirmed' }, '已确认'],
  [{ status: 'confirmed', objectType: 'relay', fields: audience }, '已发布'],
  [{ status: 'cancelled', objectType: 'relay' }, '已取消'],
  [{ status: 'parked' }, ''],
])('of a draft %j remains "%s"', (given, label) => {
  expect(settledLabel(draftOf(given))).toBe(label);
});

// These run in New York, where it is 02:30 on the day before by then.
test.each<[string, Partial<DraftDto>, Record<string, string>, boolean]>([
  ['a meeting that has begun', { objectType: 'meeting' }, { 时间: '2027-01-05 15:29 - 16:30' }, true],
  ['one that begins this minute', { objectType: 'meeting' }, { 时间: '2027-01-05 15:30 - 16:30' }, false],
  [
    'a change to what goes on',
    { objectType: 'meeting', operation: 'modify' },
    { 时间: '2027-01-05 15:00 - 16:00' },
    false,
  ],
  [
    'a change to what is over',
    { objectType: 'meeting', operation: 'modify' },
    { 时间: '2027-01-04 23:00 - 2027-01-05 01:00' },
    true,
  ],
  [
    'calling off what is over',
    { objectType: 'meeting', operation: 'cancel' },
    { 时间: '2027-01-04 15:00 - 16:00' },
    false,
  ],
  ['what comes again', { objectType: 'schedule' }, { 时间: '2027-01-04 15:00 - 16:00', 重复: '每天 15:00' }, false],
  ['a day on which one was away', { objectType: 'schedule' }, { 时间: '2027-01-03' }, false],
  ['a task that is due', { objectType: 'task' }, { 计划结束: '2027-01-04 18:00' }, false],
])('%s comes too late or not', (_, given, shown, isLate) => {
  const fields = Object.entries(shown).map(([label, value]) => ({ label, value }));
  expect(isTooLate(draftOf({ ...given, fields }), new Date('2027-01-05T07:30:30Z'))).toBe(isLate);
});

test('a confirmation repeats its id and names the revision that it was made on, also the first one', () => {
  expect(confirmBody(draftOf())).toEqual({ draftId: 'd1', actionId: 'confirm:d1' });
  expect(confirmBody(draftOf({ targetRevision: 0 }))).toMatchObject({ expectedRevision: 0 });
});

test.each([
  ['update_progress', { reason: '忙' }, { progressPercent: 0 }],
  ['update_progress', { progressPercent: 100 }, { progressPercent: 100 }],
  ['reject', { reason: '', progressPercent: 5 }, {}],
  ['reject', { reason: '忙' }, { reason: '忙' }],
])('"%s" with %j sends %j', (action, input, sent) => {
  const card = { objectType: 'meeting', objectId: 'm1', expectedRevision: 3 };
  expect(cardActionBody(cardOf(), action, 'a', input)).toEqual({ ...card, action, actionId: 'a', ...sent });
});
