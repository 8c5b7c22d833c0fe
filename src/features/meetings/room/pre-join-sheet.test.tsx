import { act, fireEvent, screen } from '@testing-library/react-native';
import { meeting } from '@/contracts/meetings.fixture';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderApp } from '@/core/render-app.fixture';
import { meetingCalls } from './meeting-calls.data';
import { PreJoinSheet } from './pre-join-sheet';

let mockPermission = { granted: false, canAskAgain: false };
const mockAsk = jest.fn(async () => mockPermission);
jest.mock('@/platform/microphone', () => ({
  getMicrophonePermission: async () => mockPermission,
  askMicrophonePermission: () => mockAsk(),
}));
jest.mock('@/platform/app-state', () => ({ getAppActivity: () => 'active', onAppActivity: () => () => {} }));
jest.mock('@/platform/call-audio', () => ({ askForEarphones: async () => {} }));

test.each([
  ['still blocked', false],
  ['allowed in the settings since', true],
])('who joins with a microphone that is %s is not asked again', async (_, granted) => {
  fakeSite();
  mockPermission = { granted: false, canAskAgain: false };
  const join = jest.spyOn(meetingCalls, 'join').mockResolvedValue();
  renderApp(<PreJoinSheet visible meeting={meeting({})} onClose={() => {}} />);
  await screen.findByText('去设置');
  mockPermission = { granted, canAskAgain: false };
  await act(async () => void fireEvent.press(screen.getByRole('button', { name: '加入会议' })));
  expect(join).toHaveBeenLastCalledWith(expect.anything(), expect.objectContaining({ microphone: granted }));
  expect(mockAsk).not.toHaveBeenCalled();
});
