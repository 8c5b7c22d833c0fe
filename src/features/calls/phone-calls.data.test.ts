import { SERVER_EVENTS } from '@/contracts/realtime.fixture';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { signOut } from '@/core/session/session';
import { setToken } from '@/core/site/token';
import { installPhoneCalls, phoneCalls } from './phone-calls.data';

jest.mock('@/core/media-room/transport', () => ({ LiveKitTransport: class {} }));
jest.mock('@/platform/call-tones', () => ({
  prepareForTone: async () => {},
  playTone: () => () => {},
  vibrateRinging: () => () => {},
}));
jest.mock('expo-router', () => ({ router: { push: jest.fn() } }));

test('signing out declines a call that rings, while the site still knows who says so', async () => {
  const answered = () => new Promise<{ status: number }>((done) => void setTimeout(() => done({ status: 204 }), 50));
  const calls = fakeSite({ 'POST /calls/k1/decline': answered, 'POST /auth/logout': { status: 204 } });
  await setToken('mine');
  installPhoneCalls();
  const { call } = SERVER_EVENTS['call.updated'];
  phoneCalls.viewerId = call.callee!.employeeId;
  phoneCalls.presentIncoming({ ...call, id: 'k1', status: 'ringing', answeredAt: null });
  expect(phoneCalls.current?.phase).toBe('incoming');
  await signOut({ callServer: true });
  expect(routesOf(calls)).toEqual(['POST /calls/k1/decline', 'POST /auth/logout']);
  expect(calls[0]?.headers.Authorization).toBe('Bearer mine');
});
