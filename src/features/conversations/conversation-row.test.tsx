import { QueryClientProvider } from '@tanstack/react-query';
import { fireEvent, render, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { queryClient } from '@/core/query/query-client';
import { sessionKey } from '@/core/session/session';
import { PERSON_AVATARS_KEY } from '@/features/people/avatars.data';
import { setLocale } from '@/i18n/locale';
import { useToast } from '@/ui';
import { conversation } from './conversation.fixture';
import { ConversationRow, SelectionRow } from './conversation-row';

const chen = { id: 'chen', name: '陈志远', departmentName: null };
const direct = conversation({ type: 'direct', counterpart: chen, lastMessagePreview: '**好的**', lastMessageAt: null });
const facts = { conversation: direct, title: '陈志远', status: null, pending: false };

const show = (row: ReactElement) =>
  render(row, {
    wrapper: ({ children }) => <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>,
  });

beforeEach(async () => {
  await setLocale('zh-Hans');
  queryClient.setQueryData(sessionKey, null);
  queryClient.setQueryData(PERSON_AVATARS_KEY, { items: [] });
});
afterEach(() => queryClient.clear());

test('a row says what it shows, without empty parts', () => {
  const row = { ...direct, pinned: true, unread: true };
  show(<ConversationRow {...facts} conversation={row} pending online={false} onOpen={jest.fn()} />);
  expect(screen.getByRole('button', { name: '陈志远, 已置顶, 好的, 有未读消息, 有待处理' })).toBeTruthy();
  expect(screen.getByLabelText('离线')).toBeTruthy();
});

test('whoever left shows as such, and neither as there nor as away', () => {
  show(<ConversationRow {...facts} status="departed" online onOpen={jest.fn()} />);
  expect(screen.getByRole('button', { name: '陈志远, 已离职, 好的' })).toBeTruthy();
  expect(screen.queryByLabelText('在线')).toBeNull();
});

test('a row that can’t be chosen tells why', () => {
  const onToggle = jest.fn();
  const row = { ...facts, checked: false, onToggle };
  const { rerender } = show(<SelectionRow {...row} disabledReason="进行中的工作对话需先停止" />);
  fireEvent.press(screen.getByRole('checkbox'));
  expect(useToast.getState().message).toBe('进行中的工作对话需先停止');
  expect(onToggle).not.toHaveBeenCalled();
  rerender(<SelectionRow {...row} disabledReason={null} />);
  fireEvent.press(screen.getByRole('checkbox'));
  expect(onToggle).toHaveBeenCalledWith(direct);
});
