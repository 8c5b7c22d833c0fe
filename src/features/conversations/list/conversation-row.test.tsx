import { fireEvent, screen } from '@testing-library/react-native';
import { queryClient } from '@/core/query/query-client';
import { renderApp } from '@/core/render-app.fixture';
import { sessionKey } from '@/core/session/session';
import { PERSON_AVATARS_KEY } from '@/features/people/avatars.data';
import { useToast } from '@/ui';
import { conversation } from '../conversation.fixture';
import { ConversationRow, SelectionRow } from './conversation-row';

const chen = { id: 'chen', name: '陈志远', departmentName: null };
const direct = conversation({ type: 'direct', counterpart: chen, lastMessagePreview: '好的', lastMessageAt: null });
const facts = { conversation: direct, title: '陈志远', status: null, pending: false };

beforeEach(() => {
  queryClient.setQueryData(sessionKey, null);
  queryClient.setQueryData(PERSON_AVATARS_KEY, { items: [] });
});

test('a row says what it shows, without empty parts', () => {
  const row = { ...direct, pinned: true, unread: true };
  renderApp(<ConversationRow {...facts} conversation={row} pending unsent online={false} onOpen={jest.fn()} />);
  expect(screen.getByRole('button', { name: '陈志远, 有未读消息, 有待处理, 未发送的内容, 已置顶, 好的' })).toBeTruthy();
  expect(screen.getByLabelText('离线')).toBeTruthy();
});

test('whoever left shows as such, and neither as there nor as away', () => {
  renderApp(<ConversationRow {...facts} status="departed" online onOpen={jest.fn()} />);
  expect(screen.getByRole('button', { name: '陈志远, 已离职, 好的' })).toBeTruthy();
  expect(screen.queryByLabelText('在线')).toBeNull();
});

test('a row that can’t be chosen tells why', () => {
  const onToggle = jest.fn();
  const row = { ...facts, checked: false, onToggle };
  const { rerender } = renderApp(<SelectionRow {...row} disabledReason="进行中的工作对话需先停止" />);
  fireEvent.press(screen.getByRole('checkbox'));
  expect(useToast.getState().message).toBe('进行中的工作对话需先停止');
  expect(onToggle).not.toHaveBeenCalled();
  rerender(<SelectionRow {...row} disabledReason={null} />);
  fireEvent.press(screen.getByRole('checkbox'));
  expect(onToggle).toHaveBeenCalledWith(direct);
});
