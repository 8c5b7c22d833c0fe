import { SERVER_EVENTS } from '@/contracts/realtime.fixture';
import { resetMeetingCallStore, useMeetingCallStore } from '@/core/busy/meeting-call';
import { usePhoneCallStore } from '@/core/busy/phone-call';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { signOut } from '@/core/session/session';
import { setToken } from '@/core/site/token';
import { installPhoneCalls, phoneCalls } from './phone-calls.data';

jest.mock('@/core/media-room/transport', () => ({ LiveKitTransport: class {} }));
jest.mock('@/platform/call-tones', () => ({
  playTone: () => () => {},
  vibrateRinging: () => () => {},
}));
jest.mock('expo-router', () => ({ router: { navigate: jest.fn() } }));

const { call } = SERVER_EVENTS['call.updated'];
const ringing = { ...call, id: 'k1', status: 'ringing', answeredAt: null } as const;

beforeAll(installPhoneCalls);

test('who rang during a meeting and still waits is heard after it', async () => {
  fakeSite({ 'GET /calls/active': { body: [ringing] }, 'POST /calls/k1/decline': { status: 204 } });
  phoneCalls.viewerId = call.callee!.employeeId;
  useMeetingCallStore.setState({ status: 'connected' });
  phoneCalls.presentIncoming(ringing);
  expect(phoneCalls.current).toBeNull();
  const heard = new Promise<void>((done) => usePhoneCallStore.subscribe(({ phase }) => phase === 'incoming' && done()));
  resetMeetingCallStore();
  await heard;
  phoneCalls.declinePhoneCall();
  await phoneCalls.settled();
});

test('signing out declines a call that rings, while the site still knows who says so', async () => {
  const answered = () => new Promise<{ status: number }>((done) => void setTimeout(() => done({ status: 204 }), 50));
  const calls = fakeSite({ 'POST /calls/k2/decline': answered, 'POST /auth/logout': { status: 204 } });
  await setToken('mine');
  phoneCalls.viewerId = call.callee!.employeeId;
  phoneCalls.presentIncoming({ ...ringing, id: 'k2' });
  expect(phoneCalls.current?.phase).toBe('incoming');
  await signOut({ callServer: true });
  expect(routesOf(calls)).toEqual(['POST /calls/k2/decline', 'POST /auth/logout']);
  expect(calls[0]?.headers.Authorization).toBe('Bearer mine');
});
