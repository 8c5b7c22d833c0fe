import { renderHook } from '@testing-library/react-native';
import { IDLE_PHONE_CALL, useInGroupCallHere, useInGroupHere, usePhoneCallStore } from './phone-call';

test.each([
  ['its conversation', { mode: 'group', phase: 'connected', conversationId: 'c1', callId: 'k1' }, [true, true]],
  ['no conversation yet', { mode: 'group', phase: 'connecting' }, [false, false]],
  ['one colleague only', { mode: 'direct', phase: 'connected', conversationId: 'c1', callId: 'k1' }, [false, false]],
  ['a call that is over', { mode: 'group', phase: 'ended', conversationId: 'c1', callId: 'k1' }, [false, false]],
] as const)('a call with %s', (_, given, here) => {
  usePhoneCallStore.setState({ ...IDLE_PHONE_CALL, ...given });
  const { conversationId = null, callId = null } = usePhoneCallStore.getState();
  const { result } = renderHook(() => [useInGroupHere(conversationId), useInGroupCallHere(callId)]);
  expect(result.current).toEqual(here);
});
