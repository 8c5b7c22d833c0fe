import { useEffect } from 'react';
import { createStore, useStore } from 'zustand';
import { explainBlocked } from '@/core/prompts/prompts';
import { t } from '@/i18n/locale';
import { onAppActivity } from '@/platform/app-state';
import { openSystemSettings } from '@/platform/browser';
import type { NotificationPermission } from '@/platform/notification-types';
import { askNotificationPermission, getNotificationPermission } from '@/platform/notifications';
import { isOptedOut, optOuts, ownOptOut, setOptedOut } from './opt-out';
import { ensureChannel, type Obstacle, obstacle, registeredEndpoint, syncSubscription } from './subscription';

export type PushState = {
  permission: NotificationPermission['status'];
  canAskAgain: boolean;
  /** Switched off in the app, whatever the system allows. */
  optedOut: boolean;
  /** The site knows where to reach this device. */
  registered: boolean;
  /** What the person and the system have decided; whether anything comes then is told by the obstacle. */
  enabled: boolean;
  obstacle: Obstacle | null;
};

const permission = createStore<NotificationPermission | null>(() => null);

const stateOf = ({ status, canAskAgain }: NotificationPermission, optedOut: boolean, endpoint: string | null) => ({
  permission: status,
  canAskAgain,
  optedOut,
  registered: endpoint !== null,
  enabled: status === 'granted' && !optedOut,
  obstacle: endpoint === null ? obstacle.getState() : null,
});

export async function getPushState(): Promise<PushState> {
  const [allowed, optedOut] = await Promise.all([getNotificationPermission(), isOptedOut()]);
  permission.setState(allowed, true);
  return stateOf(allowed, optedOut, registeredEndpoint.getState());
}

/** Whether notifications come; null until that was first read. */
export function usePushState(): PushState | null {
  const allowed = useStore(permission);
  const optedOut = useStore(optOuts, ownOptOut);
  const endpoint = useStore(registeredEndpoint);
  useStore(obstacle);

  useEffect(() => {
    const refresh = () => void getPushState().catch(() => {});
    refresh();
    // The person may come back from the system's settings.
    return onAppActivity((activity) => activity === 'active' && refresh());
  }, []);

  return allowed && optedOut !== null ? stateOf(allowed, optedOut, endpoint) : null;
}

/** Switches notifications on, as far as the system lets the app. */
export async function enablePush(): Promise<PushState> {
  await setOptedOut(false);
  await ensureChannel();
  const before = await getNotificationPermission();
  const mayAsk = before.status !== 'granted' && before.canAskAgain;
  const { status, canAskAgain } = mayAsk ? await askNotificationPermission() : before;
  if (status === 'granted') await syncSubscription();
  else if (!canAskAgain)
    explainBlocked(t('通知已关闭'), t('请在系统设置中允许 Velmora 发送通知'), () => void openSystemSettings());
  return getPushState();
}

/** Switches notifications off in the app; the system's permission stays. */
export async function disablePush(): Promise<PushState> {
  await setOptedOut(true);
  await syncSubscription();
  return getPushState();
}
