import { act, screen } from '@testing-library/react-native';
import { fakeSite, type Route } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { renderApp } from '@/core/render-app.fixture';
import { sessionKey } from '@/core/session/session';
import { AiNoticeScreen } from './ai-notice-screen';
import { syncConsents } from './consent-sync';

jest.mock('expo-router', () => ({ useIsFocused: () => true }));

beforeEach(() => jest.useFakeTimers());

const hangs: Route = () => new Promise(() => {});

test.each([
  ['as soon as the site has said what it knows', { status: 404 }, 0],
  ['after 3 seconds when the site says nothing', hangs, 3000],
])('asks %s', async (_, answer, waitMs) => {
  fakeSite({ 'GET /settings/consents': answer });
  queryClient.setQueryData(sessionKey, { employeeId: `lin-${waitMs}` });
  renderApp(<AiNoticeScreen />);
  expect(screen.queryByText('AI 服务说明')).toBeNull();
  await act(async () => {
    void syncConsents(`lin-${waitMs}`);
    await jest.advanceTimersByTimeAsync(waitMs);
  });
  expect(screen.getByText('AI 服务说明')).toBeTruthy();
});
