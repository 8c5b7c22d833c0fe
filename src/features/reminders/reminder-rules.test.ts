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

test.each<[string, Partial<ReminderDto>, string | Exclude<ReminderDestination['kind'], 'href'>]>([
  [
    'a flow leads to its space, whatever it works on',
    { kind: 'flow', objectType: 'meeting', objectId: 'p1' },
    '/projects/p1',
  ],
  [
    'a flow known by its parameters, at the message',
    { kind: 'flow', params: { projectId: 'p1', messageId: 'm 1' } },
    '/projects/p1?focus=m%201',
  ],
  ['a flow of no space', { kind: 'flow' }, '/projects'],
  [
    'an automation, at the message',
    { objectType: 'automation', objectId: 'x', params: { conversationId: 'c1', messageId: 'm1' } },
    '/chat?c=c1&m=m1',
  ],
  ['an automation, in its conversation', { objectType: 'automation', params: { conversationId: 'c1' } }, '/chat?c=c1'],
  ['an automation without one', { objectType: 'automation', params: { conversationId: 7 } }, 'chats'],
  ['a meeting', { objectType: 'meeting', objectId: 'x' }, '/meetings?focus=x'],
  ['a meeting without an id', { objectType: 'meeting' }, 'tasks'],
  ['a schedule item', { objectType: 'schedule', objectId: 'x' }, '/work/schedule?focus=x'],
  ['a report', { objectType: 'report', objectId: 'x' }, 'web-only'],
  [
    'a page of an app',
    { kind: 'skill', objectType: 'app', params: { appKey: 'a/b', route: '/claims?id=1' } },
    '/apps/a%2Fb?r=%2Fclaims%3Fid%3D1',
  ],
  ['the first page of an app', { objectType: 'app', params: { appKey: 'hr', route: '/' } }, '/apps/hr'],
  ['an app without a key', { objectType: 'app' }, '/apps'],
  ['a skill', { objectType: 'skill_submission', objectId: 'x' }, '/skills'],
  ['a task', { objectType: 'task', objectId: 'x' }, '/work/tasks?focus=x'],
  ['several tasks', { objectType: 'task' }, 'tasks'],
])('%s', (_, fields, expected) => {
  const destination = reminderDestination(reminder(fields));
  expect(destination.kind === 'href' ? destination.href : destination.kind).toBe(expected);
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

test('the time has its day unless that is today', () => {
  const now = new Date(2026, 0, 3, 18, 0);
  expect(reminderTime(new Date(2026, 0, 3, 9, 5).toISOString(), now)).toBe('09:05');
  expect(reminderTime(new Date(2025, 0, 3, 9, 5).toISOString(), now)).toBe('01-03 09:05');
});
