import type { DraftEditValues, DraftEditView } from '@/contracts/drafts';
import type { RecurrenceRule } from '@/contracts/schedules';
import type { RecurrenceDraft } from '@/features/work/repetition/recurrence';
import { canSaveDraftEdit, formFromView, recurrenceToSend, saveBody } from './draft-form';

const viewOf = (given: Omit<Partial<DraftEditView>, 'values'> & { values?: object } = {}): DraftEditView =>
  ({
    kind: 'meeting',
    operation: 'create',
    revision: 'r1',
    departmentOptions: [],
    unresolved: [],
    ...given,
    values: { title: '周会', ...given.values },
  }) as DraftEditView;

const sent = (view: DraftEditView, change: object = {}): DraftEditValues => saveBody(change, view).values;

const TASK = ['title', 'plannedEndAt', 'priority', 'description', 'completionCriteria'];
const EVENT = ['title', 'startAt', 'endAt', 'location'];
const MEETING = [...EVENT, 'meetingUrl', 'agenda', 'participantIds', 'participantDepartments'];

test.each<[DraftEditView['kind'], DraftEditView['operation'], string[]]>([
  ['schedule', 'create', [...EVENT, 'allDay', 'description', 'recurrence']],
  ['schedule', 'modify', [...EVENT, 'allDay', 'description']],
  ['meeting', 'create', [...MEETING, 'mode', 'recurrence']],
  ['meeting', 'modify', MEETING],
  ['task', 'create', TASK],
  ['task_request', 'create', [...TASK, 'requiresAcceptance']],
])('of a %s to %s only its own values are sent', (kind, operation, keys) => {
  expect(Object.keys(sent(viewOf({ kind, operation }))).sort()).toEqual([...keys].sort());
});

test('a meeting that moves online leaves its room, and what was typed goes without the blanks around it', () => {
  const change = { location: ' 三楼 ', agenda: ' 进展 ' };
  expect(sent(viewOf(), change)).toMatchObject({ location: '三楼', agenda: '进展' });
  expect(sent(viewOf(), { ...change, mode: 'online' })).toMatchObject({ location: '' });
  expect(sent(viewOf({ operation: 'modify' }), { ...change, mode: 'online' })).toMatchObject({ location: '三楼' });
});

const weekly: RecurrenceRule = { freq: 'weekly', weekdays: [3, 1], count: 10 };
const monthly: RecurrenceRule = { freq: 'monthly', monthday: 15, until: '2025-12-31T00:00:00Z' };

test.each<[string, RecurrenceRule | undefined, Partial<RecurrenceDraft>, RecurrenceRule | null]>([
  ['one that nobody touched', weekly, { weekdays: [1, 3] }, weekly],
  ['one that this app does not know', { freq: 'yearly' } as never, {}, { freq: 'yearly' } as never],
  ['another weekday', weekly, { weekdays: [1, 3, 5] }, { freq: 'weekly', weekdays: [1, 3, 5], count: 10 }],
  ['another frequency', weekly, { freq: 'daily' }, { freq: 'daily' }],
  ['another end', monthly, { until: '2026-01-31' }, { freq: 'monthly', until: '2026-01-31', monthday: 15 }],
  ['none any more', weekly, { freq: 'none' }, null],
  ['none at all', undefined, {}, null],
])('of a repetition, %s is sent whole and right', (_, recurrence, change, rule) => {
  const values = { startAt: '2025-06-04T21:00', recurrence };
  const draft = formFromView(viewOf({ values })).recurrence;
  expect(recurrenceToSend({ ...draft, ...change }, values, values)).toEqual(rule);
});

test('the days of a repetition are those of whoever reads them, also once its start has moved', () => {
  // In New York it begins on Tuesday evening.
  const values = {
    startAt: '2025-06-04T09:00',
    recurrence: { freq: 'weekly', weekdays: [3, 5], until: '2025-06-30' } satisfies RecurrenceRule,
  };
  const { recurrence } = formFromView(viewOf({ values }));
  expect(recurrence).toEqual({ freq: 'weekly', weekdays: [2, 4], until: '2025-06-29' });
  expect(recurrenceToSend(recurrence, values, values)).toBe(values.recurrence);
  const inTheMorning = { startAt: '2025-06-03T21:00' };
  expect(recurrenceToSend(recurrence, inTheMorning, values)).toEqual(recurrence);
});

const times = { startAt: '2025-06-04T09:00', endAt: '2025-06-04T10:00' };
const event = { times };
const due = { plannedEndAt: '2025-06-04T09:00' };

test.each<[DraftEditView['kind'], object, boolean]>([
  ['meeting', event, true],
  ['meeting', { times: { ...times, endAt: '' } }, false],
  ['meeting', { ...event, location: '楼'.repeat(201) }, false],
  ['meeting', { ...event, meetingUrl: 'x'.repeat(501) }, false],
  ['task', due, true],
  ['task_request', due, false],
  ['task_request', { ...due, assigneeId: 'a' }, true],
  ['task', { ...due, title: ` ${'题'.repeat(60)} ` }, true],
  ['task', { ...due, title: '题'.repeat(61) }, false],
  ['task', { ...due, title: ' ' }, false],
  ['task', { ...due, completionCriteria: '准'.repeat(2001) }, false],
  ['meeting', { ...event, location: '楼'.repeat(201), mode: 'online' }, true],
])('a %s with %j can be saved: %p', (kind, change, can) => {
  const view = viewOf({ kind });
  expect(canSaveDraftEdit({ ...formFromView(view), ...change }, view)).toBe(can);
});
