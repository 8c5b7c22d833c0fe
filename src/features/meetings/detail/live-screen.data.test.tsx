import { act } from '@testing-library/react-native';
import { meeting } from '@/contracts/meetings.fixture';
import { settingsKeys } from '@/core/account/settings';
import { useRecorderStore } from '@/core/busy/meeting-recording';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { renderAppHook } from '@/core/render-app.fixture';
import { useLiveScreen } from './live-screen.data';

const mockOpened: string[] = [];
let mockIsInFront = true;
jest.mock('expo-router', () => ({
  router: { push: ({ params }: { params: { id: string } }) => mockOpened.push(params.id) },
}));
jest.mock('@/core/links/in-front', () => ({ useInFront: () => mockIsInFront }));

const running = meeting({ isHost: true, status: 'in_progress' });
const follow = (first = running, isOccupied = false) =>
  renderAppHook(({ held, busy }) => useLiveScreen(held, busy), { held: first, busy: isOccupied });

beforeEach(() => {
  mockOpened.length = 0;
  mockIsInFront = true;
  useRecorderStore.setState({ autoStarted: [] });
  fakeSite();
  queryClient.setQueryData(settingsKeys.all, { meetingPrefs: { autoRecord: true } });
});

test('a host who records by default is taken to the live screen once, when the page is in front and free', () => {
  mockIsInFront = false;
  const { rerender } = follow();
  expect(mockOpened).toEqual([]);
  mockIsInFront = true;
  rerender({ held: running, busy: true });
  expect(mockOpened).toEqual([]);
  rerender({ held: running, busy: false });
  expect(mockOpened).toEqual(['m1']);
  rerender({ held: { ...running, recordingStatus: 'recording' }, busy: false });
  rerender({ held: running, busy: false });
  expect(mockOpened).toEqual(['m1']);
});

test('a start opens it, and the meeting that then runs does not open it again', () => {
  const { result, rerender } = follow({ ...running, status: 'scheduled' });
  act(() => result.current());
  rerender({ held: running, busy: false });
  expect(mockOpened).toEqual(['m1']);
});

test('a recording that this device began, or has begun before, is left alone', () => {
  useRecorderStore.setState({ autoStarted: ['m1'] });
  follow();
  expect(mockOpened).toEqual([]);
});
