import { act, waitFor } from '@testing-library/react-native';
import { meeting } from '@/contracts/meetings.fixture';
import { settingsKeys } from '@/core/account/settings';
import { useRecorderStore } from '@/core/busy/meeting-recording';
import { usePhoneCallStore } from '@/core/busy/phone-call';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { renderAppHook } from '@/core/render-app.fixture';
import { useAutomaticStart } from './live-meeting.data';
import { meetingRecorder } from './recorder.data';

jest.mock('expo-router', () => ({ useIsFocused: () => true }));

test('a host who is still in a call when their meeting starts has it recorded once that is over', async () => {
  const held = meeting({ isHost: true, status: 'in_progress' });
  fakeSite({ 'GET /meetings/m1': { body: held } });
  queryClient.setQueryData(settingsKeys.all, { meetingPrefs: { autoRecord: true } });
  useRecorderStore.setState({ recorded: [] });
  usePhoneCallStore.setState({ phase: 'connected' });
  const inCall: boolean[] = [];
  jest
    .spyOn(meetingRecorder, 'start')
    .mockImplementation(async () => void inCall.push(usePhoneCallStore.getState().phase === 'connected'));
  renderAppHook(() => useAutomaticStart(held, false));
  await waitFor(() => expect(inCall).toEqual([true]));
  for (const phase of ['ended', null, 'connected', null] as const)
    await act(async () => usePhoneCallStore.setState({ phase }));
  expect(inCall).toEqual([true, false]);
});
