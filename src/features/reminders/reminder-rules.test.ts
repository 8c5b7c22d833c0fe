import type { ReminderDto } from '@/contracts/reminders';
import { type ReminderDestination, reminderDestination, reminderTime, reminderType } from './reminder-rules';

const reminder = (fields: Partial<ReminderDto>): ReminderDto => ({
  id: 'a',
  kind: 'automation',
  templateKey: 'automation_done',
  params: {},
  objectType: null,
  objectId: null,
  readAt: null,
  createdAt: '2026-03-09T08:00:00Z',
  ...fields,
});

test.each<[string, Partial<ReminderDto>, ReminderDestination]>([
  [
    'a flow leads to its space, whatever it works on',
    { kind: 'flow', objectType: 'meeting', objectId: 'p1' },
    { kind: 'project', id: 'p1', messageId: '' },
  ],
  [
    'a flow known by its parameters, at the message',
    { kind: 'flow', params: { projectId: 'p1', messageId: 'm 1' } },
    { kind: 'project', id: 'p1', messageId: 'm 1' },
  ],
  ['a flow of no space', { kind: 'flow' }, { kind: 'projects' }],
  [
    'an automation, at the message',
    { objectType: 'automation', objectId: 'x', params: { conversationId: 'c1', messageId: 'm1' } },
    { kind: 'conversation', id: 'c1', messageId: 'm1' },
  ],
  [
    'an automation, in its conversation',
    { objectType: 'automation', params: { conversationId: 'c1' } },
    { kind: 'conversation', id: 'c1', messageId: '' },
  ],
  ['an automation without one', { objectType: 'automation', params: { conversationId: 7 } }, { kind: 'chats' }],
  ['a meeting', { objectType: 'meeting', objectId: 'x' }, { kind: 'meeting', id: 'x' }],
  ['a meeting without an id', { objectType: 'meeting' }, { kind: 'tasks' }],
  ['a schedule item', { objectType: 'schedule', objectId: 'x' }, { kind: 'schedule', id: 'x' }],
  ['a report', { objectType: 'report', objectId: 'x' }, { kind: 'report' }],
  [
    'a page of an app',
    { kind: 'skill', objectType: 'app', params: { appKey: 'a/b', route: '/claims?id=1' } },
    { kind: 'app', key: 'a/b', route: '/claims?id=1' },
  ],
  [
    'the first page of an app',
    { objectType: 'app', params: { appKey: 'hr', route: '/' } },
    { kind: 'app', key: 'hr', route: '/' },
  ],
  ['an app without a key', { objectType: 'app' }, { kind: 'web-only' }],
  ['a skill', { objectType: 'skill_submission', objectId: 'x' }, { kind: 'web-only' }],
  ['a task', { objectType: 'task', objectId: 'x' }, { kind: 'task', id: 'x' }],
  ['several tasks', { objectType: 'task' }, { kind: 'tasks' }],
])('%s', (_, fields, expected) => {
  expect(reminderDestination(reminder(fields))).toEqual(expected);
});

test.each([
  ['tasks_overdue_daily', 'task'],
  ['app_notification', 'app'],
  ['app_something_new', 'app'],
  ['skill_submission_rejected', 'skill'],
  ['meeting', 'meeting'],
  ['flow_gate_open', 'task'],
  ['constructor_x', 'task'],
])('%s is of the type %s', (templateKey, type) => expect(reminderType(templateKey)).toBe(type));

test('the time has its day unless that is today, and its year unless it is this one', () => {
  const now = new Date(2026, 0, 3, 18, 0);
  expect(reminderTime(new Date(2026, 0, 3, 9, 5).toISOString(), now)).toBe('09:05');
  expect(reminderTime(new Date(2025, 0, 3, 9, 5).toISOString(), now)).toBe('2025-01-03 09:05');
});
