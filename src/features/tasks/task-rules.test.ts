import { task } from '@/contracts/tasks.fixture';
import {
  actionBody,
  createTaskBody,
  defaultDeadline,
  listQuery,
  orderedActions,
  rowsForTab,
  toQueryString,
} from './task-rules';

test('a tab asks only for what it narrows down to', () => {
  expect(toQueryString(listQuery('ended', { status: '', keyword: '  ' }))).toBe('relation=all');
  const query = listQuery('assigned_to_me', { status: 'blocked', keyword: ' 原型 ' });
  expect(toQueryString(query)).toBe(`relation=assigned_to_me&status=blocked&keyword=${encodeURIComponent('原型')}`);
  const tasks = [task(), task({ status: 'completed' }), task({ status: 'paused' })];
  const shown = (['assigned_to_me', 'ended'] as const).map((tab) => rowsForTab(tasks, tab).map(({ status }) => status));
  expect(shown).toEqual([['in_progress', 'paused'], ['completed']]);
});

test('actions stand in one order, without those that this app doesn’t know', () => {
  const allowed = ['cancel', 'update_progress', 'archive', 'submit_completion'];
  expect(orderedActions(allowed)).toEqual(['submit_completion', 'update_progress', 'cancel']);
});

const written = { actionId: 'a', revision: 3 };
const sent = { actionId: 'a', expectedRevision: 3 };

test.each([
  [
    { action: 'block', reason: ' 缺图 ', note: '不发' },
    { action: 'block', reason: '缺图' },
  ],
  [{ action: 'accept_return', reason: '  ' }, { action: 'accept_return' }],
  [{ action: 'update_progress' }, { action: 'update_progress', progressPercent: 0 }],
  [
    { action: 'update_progress', percent: 57.5, note: ' 过半 ' },
    { action: 'update_progress', progressPercent: 58, progressNote: '过半' },
  ],
  [{ action: 'update_progress', percent: 90, note: '完成', markDone: true }, { action: 'submit_completion' }],
] as const)('%j is sent as %j', (input, body) => {
  expect(actionBody({ ...written, ...input })).toEqual({ ...sent, ...body });
});

test('a task for somebody else is a request', () => {
  const now = new Date('2026-06-01T12:00:00Z');
  const own = { actionId: 'a', title: ' 画原型', description: '', priority: 'low', plannedEndAt: now } as const;
  const body = { ...own, plannedStartAt: now.toISOString(), plannedEndAt: now.toISOString() };
  expect(createTaskBody({ ...own, now, assigneeId: null, requiresAcceptance: true })).toEqual({ path: '/tasks', body });
  expect(createTaskBody({ ...own, now, assigneeId: 'chen', requiresAcceptance: true })).toEqual({
    path: '/tasks/requests',
    body: { ...body, assigneeId: 'chen', requiresAcceptance: true },
  });
});

test('a new task is due on the evening of the same weekday', () => {
  expect(defaultDeadline(new Date(2026, 5, 1, 20, 15))).toEqual(new Date(2026, 5, 8, 18));
});
