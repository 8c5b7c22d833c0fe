import { screen } from '@testing-library/react-native';
import { RefreshControl, ScrollView } from 'react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderApp } from '@/core/render-app.fixture';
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
