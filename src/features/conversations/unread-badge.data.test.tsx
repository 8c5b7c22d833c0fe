import { waitFor } from '@testing-library/react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { showBadge } from '@/core/push/badge';
import { renderAppHook } from '@/core/render-app.fixture';
import { useUnreadChats } from './unread-badge.data';

jest.mock('@/core/push/badge', () => ({ showBadge: jest.fn() }));

test('the tab counts the conversations, the app’s icon also the reminders', async () => {
  fakeSite({ 'GET /notifications/badge': { body: { conversations: 2, reminders: 3, total: 5 } } });
  const { result } = renderAppHook(useUnreadChats);
  expect(result.current).toBe(0);
  await waitFor(() => expect(result.current).toBe(2));
  expect(jest.mocked(showBadge).mock.calls).toEqual([[5]]);
});
