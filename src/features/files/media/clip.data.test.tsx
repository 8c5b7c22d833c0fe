import { act } from '@testing-library/react-native';
import { IDLE_MEETING_CALL, useMeetingCallStore } from '@/core/busy/meeting-call';
import { IDLE_PHONE_CALL, usePhoneCallStore } from '@/core/busy/phone-call';
import { renderAppHook } from '@/core/render-app.fixture';
import { useToast } from '@/ui';
import { useClip } from './clip.data';

afterEach(() => {
  useMeetingCallStore.setState(IDLE_MEETING_CALL);
  usePhoneCallStore.setState(IDLE_PHONE_CALL);
});

test('a video gives way to a call, and waits until every call is over', () => {
  const { result, unmount } = renderAppHook(() => useClip('f1', 'lin'));
  const play = () => act(() => result.current.play());
  const phase = () => result.current.clip.phase;
  play();
  expect(phase()).toBe('linking');
  act(() => usePhoneCallStore.setState({ phase: 'ringing' }));
  expect(phase()).toBe('idle');
  play();
  expect(useToast.getState().message).toBe('通话中，无法播放视频');
  act(() => useMeetingCallStore.setState({ status: 'joining' }));
  play();
  expect(useToast.getState().message).toBe('会议进行中，无法播放视频');
  expect(phase()).toBe('idle');
  act(() => {
    useMeetingCallStore.setState({ status: null });
    usePhoneCallStore.setState({ phase: 'ended' });
  });
  play();
  expect(phase()).toBe('linking');
  unmount();
});
