import { NotificationSubscriptionInput } from '@/contracts/notifications';
import { type Call, fakeSite, type Route, routesOf } from '@/core/http/fake-site.fixture';
import { signOut } from '@/core/session/session';
import type { Server } from '@/core/site/site-model';
import { setServer } from '@/core/site/site-store';
import { setToken } from '@/core/site/token';
import { buildConfig } from '@/platform/build-config';
import * as system from '@/platform/notifications';
import { disablePush, enablePush, getPushState } from './push-state';
import { installPush } from './registration';
import { startSubscription, syncSubscription } from './subscription';

jest.mock('@/platform/notifications');
jest.mock('expo-router', () => ({ router: {} }));
const phone = jest.mocked(system);

const siteAt = (id: string): Server => ({
  id,
  kind: 'on_prem',
  region: 'hk',
  displayName: id,
  webUrl: `https://${id}.example`,
  apiUrl: `https://${id}.example`,
});

const SUBSCRIBE = 'POST /notifications/subscriptions';
const UNSUBSCRIBE = 'POST /notifications/subscriptions/unsubscribe';

let calls: Call[];
let answers: Record<string, Route>;
let stop = () => {};
let changeToken: (token: string) => void;

/** What the site was told: "+a" of an address, "-a" to forget it. */
const told = () =>
  calls
    .filter(({ route }) => [SUBSCRIBE, UNSUBSCRIBE].includes(route))
    .map(({ route, body }) => (route === SUBSCRIBE ? '+' : '-') + (body as { endpoint: string }).endpoint);

installPush({ wordsOf: (_, told) => told, watchReading: () => () => false });

beforeEach(async () => {
  buildConfig.androidPush = 'fcm';
  localStorage.clear();
  phone.getNotificationPermission.mockResolvedValue({ status: 'granted', canAskAgain: true });
  phone.setNotificationChannel.mockResolvedValue();
  phone.setIconBadge.mockResolvedValue();
  phone.dismissAllNotifications.mockResolvedValue();
  phone.onPushToken.mockImplementation((listener) => {
    changeToken = listener;
    return () => {};
  });
  phone.getPushToken.mockImplementation(async () => {
    changeToken('a');
    return 'a';
  });
  answers = { [SUBSCRIBE]: { status: 204 }, [UNSUBSCRIBE]: { status: 204 } };
  calls = fakeSite(answers);
  await setServer(siteAt('one'));
  await setToken('token');
  stop = startSubscription();
  changeToken('a');
  await syncSubscription();
});

afterEach(async () => {
  stop();
  await enablePush();
  await signOut();
});

test('gives the site the address once, in the form it expects', async () => {
  await syncSubscription();
  expect(told()).toEqual(['+a']);
  expect(NotificationSubscriptionInput.parse(calls[0]!.body)).toMatchObject({ channel: 'fcm', endpoint: 'a' });
  expect(await getPushState()).toMatchObject({ registered: true, enabled: true });
});

test('a new address takes over before the old one goes, and the old one stays when it fails', async () => {
  answers[SUBSCRIBE] = { status: 500 };
  changeToken('b');
  await syncSubscription();
  expect(told().filter((one) => one.startsWith('-'))).toEqual([]);
  answers[SUBSCRIBE] = { status: 204 };
  await syncSubscription();
  expect(told().slice(-2)).toEqual(['+b', '-a']);
});

test('opting out during a registration undoes it', async () => {
  answers[SUBSCRIBE] = async () => {
    void disablePush();
    return { status: 204 };
  };
  changeToken('b');
  await syncSubscription();
  await syncSubscription();
  expect(told()[1]).toBe('+b');
  expect(told().slice(2).sort()).toEqual(['-a', '-b']);
  expect((await getPushState()).registered).toBe(false);
});

test('whoever opts out without a connection is taken off as soon as there is one', async () => {
  answers[UNSUBSCRIBE] = 'offline';
  expect(await disablePush()).toMatchObject({ optedOut: true, enabled: false, registered: false });
  await syncSubscription();
  answers[UNSUBSCRIBE] = { status: 204 };
  await syncSubscription();
  await syncSubscription();
  expect(told()).toEqual(['+a', '-a', '-a', '-a']);
  await enablePush();
  expect(told().at(-1)).toBe('+a');
});

test('the next site gets the address although the last one was left while it was suspended', async () => {
  stop();
  await signOut();
  expect(told()).toEqual(['+a', '-a']);
  expect(calls.at(-1)!.headers.Authorization).toBe('Bearer token');
  await setServer(siteAt('two'));
  stop = startSubscription();
  await syncSubscription();
  expect(calls.at(-1)).toMatchObject({
    url: `https://two.example/api/v1${SUBSCRIBE.slice(5)}`,
    body: { endpoint: 'a' },
  });
});

test('a site that can not be told of a sign-out is left with a dead address, and nobody else gets it', async () => {
  answers[UNSUBSCRIBE] = 'offline';
  phone.dropPushToken.mockRejectedValue(new Error('No connection'));
  await signOut();
  stop = startSubscription();
  await syncSubscription();
  expect(told()).toEqual(['+a', '-a']);

  phone.dropPushToken.mockResolvedValue();
  phone.getPushToken.mockResolvedValue('b');
  await syncSubscription();
  expect(told()).toEqual(['+a', '-a', '+b']);
  phone.dropPushToken.mockClear();
  await syncSubscription();
  expect(phone.dropPushToken).not.toHaveBeenCalled();
});

test('a sign-out does not wait for a registration that hangs, nor does that count later', async () => {
  answers[SUBSCRIBE] = () => new Promise(() => {});
  changeToken('b');
  while (!told().includes('+b')) await Promise.resolve();
  await signOut();
  expect(told().slice(2).sort()).toEqual(['-a', '-b']);
  expect((await getPushState()).registered).toBe(false);
});

test.each([
  ['a permission', () => phone.getNotificationPermission.mockResolvedValue({ status: 'denied', canAskAgain: false })],
  ['a push service', () => Object.assign(buildConfig, { androidPush: '' })],
])('tells nothing without %s', async (_, take) => {
  await signOut();
  stop();
  take();
  calls.length = 0;
  stop = startSubscription();
  await syncSubscription();
  expect(routesOf(calls)).toEqual([]);
});

/** The address that it had is gone with it. */
function loseService() {
  localStorage.setItem('vl.push.staleAddress', '1');
  phone.dropPushToken.mockResolvedValue();
  phone.getPushToken.mockRejectedValue(new Error('SERVICE_NOT_AVAILABLE'));
}

test.each([
  ['this build lacks a push service', () => Object.assign(buildConfig, { androidPush: '' }), 'build'],
  ['the phone has none', loseService, 'phone'],
  ['the site was not reached', () => Object.assign(answers, { [SUBSCRIBE]: 'offline' }), 'site'],
])('notifications that are switched on tell that none can come as %s', async (_, take, obstacle) => {
  await signOut();
  stop();
  changeToken = () => {};
  await take();
  stop = startSubscription();
  expect(await enablePush()).toMatchObject({ enabled: true, registered: false, obstacle });
});
