import { createStore } from 'zustand';
import { CLIENT_VERSION, request } from '@/core/http/client';
import { getServer } from '@/core/site/site-store';
import { t } from '@/i18n/locale';
import { buildConfig } from '@/platform/build-config';
import { device } from '@/platform/device';
import {
  dropPushToken,
  getNotificationPermission,
  getPushToken,
  onPushToken,
  setNotificationChannel,
} from '@/platform/notifications';
import { storage } from '@/platform/storage';
import { color } from '@/ui';
import { isOptedOut } from './opt-out';

/** Also named in app.config.ts, for what the push service shows by itself. */
const ANDROID_CHANNEL_ID = 'default';

const TOKEN_WAIT_MS = 3000;
/** Set while the device has an address at which news for somebody who signed out may still come. */
const STALE_ADDRESS_KEY = 'vl.push.staleAddress';
const SUBSCRIPTIONS = '/notifications/subscriptions';

/** The address of this device that the site was given since the start of the app; null when there is none. */
export const registeredEndpoint = createStore<string | null>(() => null);
const setRegistered = (endpoint: string | null) => registeredEndpoint.setState(endpoint, true);

/** What keeps news from reaching a device that may show them: this build, the phone without a push service, or the site. */
export type Obstacle = 'build' | 'phone' | 'site';
export const obstacle = createStore<Obstacle | null>(() => null);

/** The device's own address, once the system told it. */
let token: string | null = null;

/** Lasts while somebody is signed in who may be notified. Its end also ends the calls that were made for them. */
let run: AbortController | null = null;

let lastTurn: Promise<void> = Promise.resolve();

/** One after the other, since the site must end up with what was wanted last. */
function inTurn(task: () => Promise<void>): Promise<void> {
  lastTurn = lastTurn.then(task).catch(() => {});
  return lastTurn;
}

/** Its name follows the language of the interface. Android 13 asks for no permission before there is one. */
export const ensureChannel = (): Promise<void> =>
  setNotificationChannel(ANDROID_CHANNEL_ID, { name: t('消息与提醒'), color: color.brand }).catch(() => {});

/** Brings the site in line with what is wanted now; what fails is made up for at the next occasion. */
export const syncSubscription = (): Promise<void> => inTurn(sync);

async function sync(): Promise<void> {
  const current = run;
  if (!current) return;
  const { signal } = current;
  await dropStaleAddress();
  await ensureChannel();
  if (await isOptedOut()) {
    setRegistered(null);
    await withdraw({ signal });
    return;
  }
  const { status } = await getNotificationPermission();
  if (status !== 'granted') return;
  const endpoint = await findToken().catch(() => null);
  if (signal.aborted) return;
  obstacle.setState(endpoint ? null : hasProvider() ? 'phone' : 'build', true);
  if (!endpoint) return;
  if (endpoint !== registeredEndpoint.getState()) await register(endpoint, signal);
  if (!signal.aborted) await withdraw({ signal, except: endpoint });
}

async function register(endpoint: string, signal: AbortSignal) {
  // Noted first: the site may learn of it although its answer never comes.
  await noteEndpoints([...(await knownEndpoints()), endpoint]);
  try {
    await request('POST', SUBSCRIPTIONS, { channel: 'fcm', endpoint, userAgent: userAgent() }, { signal });
  } catch (error) {
    if (!signal.aborted) obstacle.setState('site', true);
    throw error;
  }
  if (!signal.aborted) setRegistered(endpoint);
}

const hasProvider = (): boolean => buildConfig.androidPush === 'fcm';

async function findToken(): Promise<string | null> {
  if (!hasProvider()) return null;
  if (token) return token;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tooLate = new Promise<null>((resolve) => {
    timer = setTimeout(() => resolve(null), TOKEN_WAIT_MS);
  });
  const found = await Promise.race([getPushToken(), tooLate]).finally(() => clearTimeout(timer));
  // The system may have told a newer one meanwhile.
  token ??= found;
  return token;
}

const userAgent = (): string => `Velmora/${CLIENT_VERSION} android ${device.apiLevel}`.slice(0, 300);

const endpointsKey = (): string => `vl.push.endpoints:${getServer().id}`;

/** Every address at which the site may still reach this device. */
async function knownEndpoints(): Promise<string[]> {
  try {
    return JSON.parse((await storage.get(endpointsKey())) ?? '[]');
  } catch {
    return [];
  }
}

const noteEndpoints = (endpoints: string[]): Promise<void> =>
  storage.set(endpointsKey(), JSON.stringify([...new Set(endpoints)])).catch(() => {});

type Withdrawal = { except?: string; signal: AbortSignal };

/** Asks the site to forget the device's addresses, and remembers those that it could not be told of. True for none. */
async function withdraw({ except, signal }: Withdrawal): Promise<boolean> {
  const known = await knownEndpoints();
  if (known.every((endpoint) => endpoint === except)) return true;
  const isLeft = await Promise.all(
    known.map(
      async (endpoint) =>
        endpoint === except ||
        request('POST', `${SUBSCRIPTIONS}/unsubscribe`, { endpoint }, { signal }).then(
          () => false,
          () => true,
        ),
    ),
  );
  const left = known.filter((_, index) => isLeft[index]);
  await noteEndpoints(left);
  return left.length === 0;
}

/** Keeps the site informed of where to reach this device, until the returned function is called. */
export function startSubscription(): () => void {
  const current = new AbortController();
  run = current;
  const stopTokens = onPushToken((next) => {
    // The system also repeats the one that it was just asked for.
    if (next === token || !hasProvider()) return;
    token = next;
    void syncSubscription();
  });
  void syncSubscription();
  return () => {
    stopTokens();
    current.abort();
    if (run === current) run = null;
  };
}

/** Ends what was begun for the user who signs out. A site that can't be told is left with a dead address. */
export async function endSubscription(signal: AbortSignal): Promise<void> {
  run?.abort();
  run = null;
  setRegistered(null);
  await inTurn(async () => {
    if (!(await knownEndpoints()).length) return;
    // Noted first, since many close the app right after they sign out.
    await storage.set(STALE_ADDRESS_KEY, '1');
    if (await withdraw({ signal })) await storage.remove(STALE_ADDRESS_KEY);
    else await dropStaleAddress();
  });
}

/** Makes up for what a sign-out could not do, for want of a connection or of time. */
export const finishSignOut = (): Promise<void> => inTurn(dropStaleAddress);

/** Rejects while the system can't do it: nobody else may be given that address. */
async function dropStaleAddress(): Promise<void> {
  if (!(await storage.get(STALE_ADDRESS_KEY))) return;
  await dropPushToken();
  token = null;
  await noteEndpoints([]);
  await storage.remove(STALE_ADDRESS_KEY);
}
