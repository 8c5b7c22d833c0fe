import { QueryClientProvider } from '@tanstack/react-query';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { setLocale } from '@/i18n/locale';
import { linkableTasksKey } from './link-task.data';
import { LinkTaskSheet } from './link-task-sheet';

beforeEach(async () => {
  await setLocale('zh-Hans');
  queryClient.setQueryData(linkableTasksKey, [
    { id: 't1', title: '准备评审' },
    { id: 't2', title: '整理访谈' },
  ]);
});
afterEach(() => queryClient.clear());

test('another task can be linked, and a refusal leaves the choice and says why', async () => {
  const onClose = jest.fn();
  render(<LinkTaskSheet visible conversationId="talk" linkedTaskId="t1" onClose={onClose} />, {
    wrapper: ({ children }) => <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>,
  });
  const chosen = () => screen.getAllByRole('radio').map((task) => task.props.accessibilityState.checked);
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
