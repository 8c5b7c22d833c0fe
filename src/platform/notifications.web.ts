import type { NotificationPermission, Presentation, SystemNotification } from './notification-types';
import { onTestSignal } from './test-signals';

// No site sends anything to a browser that isn't open, so that there is nothing to ask a permission for.
let permission: NotificationPermission = { status: 'denied', canAskAgain: false };
onTestSignal('notificationPermission', (status) => {
  permission = { status, canAskAgain: status === 'undetermined' };
});

export const getNotificationPermission = async (): Promise<NotificationPermission> => permission;

export async function askNotificationPermission(): Promise<NotificationPermission> {
  if (permission.canAskAgain) permission = { status: 'granted', canAskAgain: true };
  return permission;
}

export async function setNotificationChannel(_id: string, _look: { name: string; color: string }): Promise<void> {}

export const getPushToken = async (): Promise<string | null> => null;
export const dropPushToken = async (): Promise<void> => {};
export const onPushToken = (_: (token: string) => void) => () => {};

export const setIconBadge = async (_count: number): Promise<void> => {};

export function onNotification(_: (notification: SystemNotification) => Promise<Presentation>): void {}

/** Calls the listener with every notification that a test taps in place of a person. */
export function onNotificationTap(listener: (notification: SystemNotification) => void): () => void {
  let isOn = true;
  onTestSignal('notificationTap', (notification) => {
    if (isOn) listener(notification);
  });
  return () => {
    isOn = false;
  };
}

export const shownNotifications = async (): Promise<SystemNotification[]> => [];
export const dismissNotification = async (_id: string): Promise<void> => {};
export const dismissAllNotifications = async (): Promise<void> => {};
