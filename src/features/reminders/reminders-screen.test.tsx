import { screen } from '@testing-library/react-native';
import { RefreshControl, ScrollView } from 'react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { renderApp } from '@/core/render-app.fixture';
import { remindersKey } from './reminders.data';
import { RemindersScreen } from './reminders-screen';

jest.mock('expo-router', () => ({
  useIsFocused: () => true,
  useNavigation: () => ({ addListener: () => () => {} }),
}));

test('the sheet scrolls one list from first to last, which alone answers a finger', async () => {
  fakeSite({ 'GET /work/reminders': { body: [] } });
  renderApp(<RemindersScreen />);
  const list = screen.UNSAFE_getByType(ScrollView).instance;
  expect(await screen.findByText('没有未读提醒')).toBeTruthy();
  expect(screen.UNSAFE_getByType(ScrollView).instance).toBe(list);
  expect(screen.UNSAFE_queryByType(RefreshControl)).toBeNull();
});

test('without a line the next start shows what is unread, however old it is', async () => {
  const body = Array.from({ length: 150 }, (_, n) => ({
    id: String(n),
    kind: 'report_due',
    templateKey: 'report_due',
    params: {},
    readAt: n < 140 ? '2026-03-09T09:00:00Z' : null,
    createdAt: '2026-03-09T08:00:00Z',
  }));
  fakeSite({ 'GET /work/reminders': { body } });
  const { unmount } = renderApp(<RemindersScreen />);
  await screen.findByText('10 条未读');
  const { meta, state } = queryClient.getQueryCache().find({ queryKey: remindersKey })!;
  unmount();
  queryClient.clear();

  fakeSite({ 'GET /work/reminders': () => new Promise<never>(() => {}) });
  queryClient.setQueryData(remindersKey, meta?.toStore?.(state.data), { updatedAt: 0 });
  renderApp(<RemindersScreen />);
  expect(screen.getByText('10 条未读')).toBeTruthy();
});
