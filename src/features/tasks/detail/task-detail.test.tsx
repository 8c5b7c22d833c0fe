import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { TaskDetailDto } from '@/contracts/tasks';
import { task } from '@/contracts/tasks.fixture';
import { type Call, fakeSite, type Route } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { hear, renderApp } from '@/core/render-app.fixture';
import { taskKeys } from '../tasks.data';
import { TaskDetail } from './task-detail';

jest.mock('@/core/links/close-screen');
jest.mock('expo-router', () => ({ router: {}, useNavigation: () => ({}) }));
jest.mock('@/platform/id', () => ({ newId: () => crypto.randomUUID() }));

const TASK = 'GET /tasks/t1';
const stored = (given: Partial<TaskDetailDto> = {}) =>
  queryClient.setQueryData(taskKeys.detail('t1'), task(given), { updatedAt: 1 });

test.each<[string, Route, string]>([
  ['it was deleted', { status: 404 }, '该任务不存在或你无权查看'],
  ['the person may no longer see it', { status: 403 }, '该任务不存在或你无权查看'],
  ['there is no line', 'offline', '画原型'],
])('the device still holds a task, but %s', async (_, answer, shown) => {
  stored();
  const calls = fakeSite({ [TASK]: answer });
  renderApp(<TaskDetail id="t1" />);
  expect(screen.getByText('画原型')).toBeTruthy();
  await waitFor(() => expect(calls.length).toBeGreaterThan(0));
  await act(async () => {});
  await waitFor(() => expect(screen.getByText(shown)).toBeTruthy());
});

test('what a list says of a task stays where the task itself can’t be read, with the reason', async () => {
  queryClient.setQueryData(taskKeys.list({ relation: 'assigned_to_me' }), [task()]);
  fakeSite({ [TASK]: { status: 429, body: { code: 'RATE_LIMITED', message: '请稍后再试' } } });
  renderApp(<TaskDetail id="t1" />);
  await waitFor(() => expect(screen.getByText('请稍后再试')).toBeTruthy());
  expect(screen.getByText('画原型')).toBeTruthy();
});

test('saving a task puts back nothing that a colleague changed meanwhile, and empties what was emptied', async () => {
  let now = task({ description: '三页', completionCriteria: '能点', allowedActions: ['edit_core_fields'] });
  let written: Call | undefined;
  stored(now);
  fakeSite({
    [TASK]: () => ({ body: now }),
    'POST /tasks/t1/actions': (call) => {
      written = call;
      return { status: 204 };
    },
  });
  renderApp(<TaskDetail id="t1" />);
  fireEvent.press(screen.getByRole('button', { name: '编辑' }));
  fireEvent(screen.getByTestId('sheet-modal'), 'show');
  fireEvent.changeText(screen.getByLabelText('任务说明'), '');

  now = { ...now, revision: 2, title: '画高保真原型', priority: 'high' };
  await hear({ type: 'work.object.updated', objectType: 'task', objectId: 't1' });
  await waitFor(() => expect(screen.getByDisplayValue('画高保真原型')).toBeTruthy());
  fireEvent.press(screen.getByRole('button', { name: '保存' }));
  await waitFor(() => expect(written).toBeTruthy());
  const { expectedRevision, patch } = Object(written?.body);
  expect([expectedRevision, patch]).toEqual([2, { description: '' }]);
});

test('a second try goes under the name of the first, whose answer may only be lost', async () => {
  const now = task({ allowedActions: ['submit_completion'] });
  stored(now);
  const ids: unknown[] = [];
  // The first press asks twice before it gives up.
  const answer: Route = ({ body }) => (ids.push(Object(body).actionId) <= 2 ? 'offline' : { status: 204 });
  fakeSite({ [TASK]: { body: now }, 'POST /tasks/t1/actions': answer });
  renderApp(<TaskDetail id="t1" />);
  for (const times of [2, 3, 4]) {
    await waitFor(() => expect(screen.getByRole('button', { name: '提交完成' })).toBeEnabled());
    fireEvent.press(screen.getByRole('button', { name: '提交完成' }));
    await waitFor(() => expect(ids).toHaveLength(times));
    await act(async () => {});
  }
  expect(ids[2]).toBe(ids[0]);
  expect(ids[3]).not.toBe(ids[2]);
});

test('what somebody was writing about a task that ends meanwhile can be taken elsewhere', async () => {
  let now = task({ allowedActions: ['block'] });
  stored(now);
  fakeSite({ [TASK]: () => ({ body: now }) });
  renderApp(<TaskDetail id="t1" />);
  fireEvent.press(screen.getByText('标记阻塞'));
  fireEvent.changeText(await screen.findByLabelText('原因'), '还没有回信');
  now = task({ status: 'cancelled' });
  await hear({ type: 'work.object.updated', objectType: 'task', objectId: 't1' });
  await waitFor(() => expect(screen.getByText('已取消')).toBeTruthy());
  await act(async () => void fireEvent.press(screen.getByText('取消')));
  expect(await screen.findByText('还没有回信')).toBeTruthy();
});

test('what somebody is writing stays under their eyes when the task is deleted', async () => {
  let answer: Route = { body: task({ allowedActions: ['edit_core_fields'] }) };
  stored(task({ allowedActions: ['edit_core_fields'] }));
  const calls = fakeSite({ [TASK]: () => answer as object });
  renderApp(<TaskDetail id="t1" />);
  fireEvent.press(screen.getByRole('button', { name: '编辑' }));
  fireEvent.changeText(await screen.findByLabelText('任务说明'), '三页');
  answer = { status: 404 };
  const asked = calls.length;
  await hear({ type: 'work.object.updated', objectType: 'task', objectId: 't1' });
  await waitFor(() => expect(calls.length).toBeGreaterThan(asked));
  await act(async () => {});
  expect(screen.getByDisplayValue('三页')).toBeTruthy();
});
