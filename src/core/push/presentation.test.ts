import { onCallSignal } from '@/core/busy/call-signals';
import { setRouteContext } from '@/core/links/route-context';
import { queryClient } from '@/core/query/query-client';
import { sessionKey } from '@/core/session/session';
import { hideBannerOf, showBanner } from '@/ui';
import { setOptedOut } from './opt-out';
import { foregroundBehavior, presentInApp, presentNotification, tellInApp } from './presentation';
import type { PushData } from './push-data';

jest.mock('expo-router', () => ({ router: {} }));
jest.mock('@/ui/banner', () => ({ showBanner: jest.fn(), hideBannerOf: jest.fn() }));

let mockActivity = 'active';
jest.mock('@/platform/app-state', () => ({
  ...jest.requireActual('@/platform/app-state'),
  getAppActivity: () => mockActivity,
}));

const message: PushData = { href: '/chat?c=7', tag: 't', kind: 'message', conversationId: '7' };

test.each([
  ['message', 'on screen', 'nowhere', 'nowhere'],
  ['message', 'elsewhere', 'in-app', 'system'],
  [null, 'on screen', 'nowhere', 'nowhere'],
  [null, 'elsewhere', 'in-app', 'system'],
  ['reminder', 'on screen', 'in-app', 'system'],
  ['reminder', 'elsewhere', 'in-app', 'system'],
  ['call', 'on screen', 'nowhere', 'nowhere'],
  ['call', 'elsewhere', 'nowhere', 'system'],
] as const)('%s, its conversation %s: %s in front, %s in the background', (kind, place, active, background) => {
  const conversationId = place === 'on screen' ? '7' : '8';
  const placeWhile = (appActive: boolean) => foregroundBehavior({ ...message, kind }, { appActive, conversationId });
  expect([placeWhile(true), placeWhile(false)]).toEqual([active, background]);
});

test('a notification without a conversation is never on screen', () => {
  const data = { ...message, conversationId: null };
  expect(foregroundBehavior(data, { appActive: true, conversationId: null })).toBe('in-app');
});

describe('in the app', () => {
  const told = { title: '陈志远', body: '好的' };
  const notification = { id: '1', date: 1, ...told, sources: [message] };
  const shown = () => jest.mocked(showBanner).mock.calls.length;

  test('the same news shows once in ten seconds, whichever way it comes', async () => {
    expect(await presentNotification(notification)).toBe('silent');
    const now = performance.now();
    await tellInApp(message, told);
    expect(shown()).toBe(1);
    presentInApp(message, { ...told, body: '收到' }, now);
    expect(shown()).toBe(2);
    presentInApp(message, told, now + 10_001);
    expect(shown()).toBe(3);
  });

  test('nothing shows of what is on screen, nor to whoever opted out or signed out', async () => {
    const before = shown();
    setRouteContext({ path: '/', conversationId: '7', projectId: null });
    expect(await presentNotification(notification)).toBe('none');
    setRouteContext({ path: '/', conversationId: null, projectId: null });
    await setOptedOut(true);
    await tellInApp(message, { title: 'another', body: '' });
    await setOptedOut(false);
    queryClient.setQueryData(sessionKey, null);
    expect(await presentNotification({ ...notification, title: 'for the last user' })).toBe('none');
    queryClient.clear();
    expect(shown()).toBe(before);
  });

  test('no banner of a conversation waits once the system has told of its messages', async () => {
    const hidden = () => jest.mocked(hideBannerOf).mock.calls;
    await presentNotification({ ...notification, title: 'in front' });
    mockActivity = 'background';
    await presentNotification({ ...notification, sources: [{ ...message, kind: 'call' }] });
    expect(hidden()).toEqual([]);
    expect(await presentNotification(notification)).toBe('alert');
    mockActivity = 'active';
    expect(hidden()).toEqual([['7']]);
  });

  test('a call only sets off a look at the calls', async () => {
    const before = shown();
    const look = jest.fn();
    onCallSignal(look);
    expect(await presentNotification({ ...notification, sources: [{ kind: 'call' }] })).toBe('none');
    expect([look.mock.calls.length, shown()]).toEqual([1, before]);
  });
});
