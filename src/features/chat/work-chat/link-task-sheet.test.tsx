import { fireEvent, screen } from '@testing-library/react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { renderApp } from '@/core/render-app.fixture';
import { linkableTasksKey } from './link-task.data';
import { LinkTaskSheet } from './link-task-sheet';

beforeEach(() => {
  queryClient.setQueryData(linkableTasksKey, [
    { id: 't1', title: '准备评审', status: 'completed' },
    { id: 't2', title: '整理访谈', status: 'in_progress' },
    { id: 't3', title: '订会议室', status: 'completed' },
  ]);
});

const chosen = () => screen.getAllByRole('radio').map((task) => task.props.accessibilityState.checked);

test('the choice waits for its person when something else closes the sheet', () => {
  const sheet = (visible: boolean) => (
    <LinkTaskSheet visible={visible} conversationId="talk" linkedTaskId="t1" onClose={() => {}} />
  );
  const { rerender } = renderApp(sheet(true));
  fireEvent.press(screen.getByRole('radio', { name: '整理访谈' }));
  for (const visible of [false, true]) rerender(sheet(visible));
  expect(chosen()).toEqual([false, true]);
  fireEvent.press(screen.getByRole('button', { name: '关闭' }));
  expect(chosen()).toEqual([true, false]);
});

test('another task that isn’t over can be linked, and a refusal leaves the choice and says why', async () => {
  const onClose = jest.fn();
  renderApp(<LinkTaskSheet visible conversationId="talk" linkedTaskId="t1" onClose={onClose} />);
  expect(chosen()).toEqual([true, false]);
  expect(screen.getByRole('button', { name: '确认', disabled: true })).toBeTruthy();

  fakeSite({
    'POST /conversations/talk/link-task': { status: 409, body: { code: 'CONFLICT', message: '任务已关闭' } },
  });
  fireEvent.press(screen.getByRole('radio', { name: '整理访谈' }));
  fireEvent.press(screen.getByRole('button', { name: '确认' }));
  expect(await screen.findByText('任务已关闭')).toBeTruthy();
  expect(chosen()).toEqual([false, true]);
  expect(onClose).not.toHaveBeenCalled();
});
