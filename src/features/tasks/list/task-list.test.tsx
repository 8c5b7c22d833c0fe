import { act, fireEvent, screen } from '@testing-library/react-native';
import { task, taskRequest } from '@/contracts/tasks.fixture';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { renderApp, renderAppHook } from '@/core/render-app.fixture';
import { useTabFilters } from '../task-filters.data';
import { TaskList } from './task-list';

const tasks = (status: 'completed' | 'in_progress', count: number) =>
  Array.from({ length: count }, (_, index) => task({ id: `${status}-${index}`, status, relation: 'assigned_to_me' }));

test.each([
  ['all of them', 40, '共 40 个任务'],
  ['some of them, and no sum', 120, undefined],
])('without a line the next start shows the open tasks: %s', async (_, open, sum) => {
  const known = [...tasks('completed', 150), ...tasks('in_progress', open)];
  fakeSite({ 'GET /tasks?relation=assigned_to_me': { body: known } });
  const { unmount } = renderApp(<TaskList />);
  await screen.findByText(`共 ${open} 个任务`);
  const { queryKey, meta, state } = queryClient.getQueryCache().find({ queryKey: ['tasks', 'list'], exact: false })!;
  unmount();
  queryClient.clear();

  const noAnswer = () => new Promise<never>(() => {});
  fakeSite({ 'GET /tasks?relation=assigned_to_me': noAnswer, 'GET /tasks/requests': noAnswer });
  queryClient.setQueryData(queryKey, meta?.toStore?.(state.data), { updatedAt: 0 });
  renderApp(<TaskList />);
  expect(screen.getAllByRole('button', { name: /进行中/ }).length).toBeGreaterThan(3);
  expect(screen.queryByText(/^共/)?.props.children).toBe(sum);
});

test('what a state hides is counted without reading all tasks of the last years', async () => {
  const calls = fakeSite({
    'GET /tasks?relation=assigned_to_me&status=blocked': { body: [] },
    'GET /tasks?relation=assigned_to_me': { body: tasks('in_progress', 3) },
    'GET /tasks/requests': { body: [] },
  });
  const { result } = renderAppHook(useTabFilters);
  act(() => result.current.setFilter('assigned_to_me', { status: 'blocked' }));
  renderApp(<TaskList />);
  expect(await screen.findByText('「全部状态」中有 3 个')).toBeTruthy();
  expect(calls).toHaveLength(3);
});

test('what a state hides among the requests is counted without reading any more tasks', async () => {
  const calls = fakeSite({
    'GET /tasks?relation=assigned_to_me': { body: [] },
    'GET /tasks/requests': { body: [taskRequest()] },
  });
  const { result } = renderAppHook(useTabFilters);
  act(() => {
    result.current.setFilter('assigned_to_me', { status: '' });
    result.current.setFilter('requests', { status: 'rejected' });
  });
  renderApp(<TaskList />);
  fireEvent.press(await screen.findByRole('tab', { name: /任务请求/ }));
  expect(await screen.findByText('「全部状态」中有 1 个')).toBeTruthy();
  expect(calls).toHaveLength(2);
});
