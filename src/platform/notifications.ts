import * as Notifications from 'expo-notifications';
import type { NotificationPermission, Presentation, SystemNotification } from './notification-types';

const permissionOf = ({ status, canAskAgain }: Notifications.NotificationPermissionsStatus) => ({
  status,
  canAskAgain,
});

export const getNotificationPermission = async (): Promise<NotificationPermission> =>
  permissionOf(await Notifications.getPermissionsAsync());

/** Shows the system's question. Android asks nothing before the app has a channel. */
export const askNotificationPermission = async (): Promise<NotificationPermission> =>
  permissionOf(await Notifications.requestPermissionsAsync());

/** Makes the channel, or gives it another name. */
export async function setNotificationChannel(id: string, { name, color }: { name: string; color: string }) {
  await Notifications.setNotificationChannelAsync(id, {
    name,
    importance: Notifications.AndroidImportance.HIGH,
    lightColor: color,
    vibrationPattern: [0, 250, 250, 250],
    showBadge: true,
  });
}

const textOf = (data: unknown): string | null => (typeof data === 'string' && data !== '' ? data : null);

/** The address at which a site reaches this device. Whoever asks also sets off `onPushToken`. */
export const getPushToken = async (): Promise<string | null> =>
  textOf((await Notifications.getDevicePushTokenAsync()).data);

/** Has the system give up that address, so that nobody reaches the device there any more. Takes a connection. */
export const dropPushToken = (): Promise<void> => Notifications.unregisterForNotificationsAsync();

export function onPushToken(listener: (token: string) => void): () => void {
  const subscription = Notifications.addPushTokenListener(({ data }) => {
    const token = textOf(data);
    if (token) listener(token);
  });
  return () => subscription.remove();
}

/** Puts a number on the app's icon. Zero also empties the shade: the system knows no other way. */
export const setIconBadge = async (count: number): Promise<void> =>
  void (await Notifications.setBadgeCountAsync(count));

/**
 * What the push service has shown by itself is listed without its data. Of those there is only the name that the site gave
 * it in the shade, unless the service made one.
 */
function tagIn(identifier: string): string | null {
  const [, tag] = /^expo-notifications:\/\/foreign_notifications\?tag=([^&]+)/.exec(identifier) ?? [];
  return tag && !tag.startsWith('FCM-Notification') ? decodeURIComponent(tag) : null;
}

function read({ date, request: { identifier, content, trigger } }: Notifications.Notification): SystemNotification {
  const push = trigger && 'type' in trigger && trigger.type === 'push' ? trigger : null;
  return {
    id: identifier,
    date,
    title: content.title ?? '',
    body: content.body ?? '',
    sources: [content.data, content.data?.body, push?.payload, push?.remoteMessage?.data, { tag: tagIn(identifier) }],
  };
}

/** Decides about every notification that comes while the app runs. */
export function onNotification(present: (notification: SystemNotification) => Promise<Presentation>): void {
  Notifications.setNotificationHandler({
    handleNotification: async (notification) => {
      const presentation = await present(read(notification));
      return {
        shouldShowBanner: presentation === 'alert',
        shouldPlaySound: presentation === 'alert',
        shouldShowList: presentation !== 'none',
        shouldSetBadge: presentation !== 'none',
      };
    },
  });
}

/** Calls the listener with every notification that is tapped, also with the one that opened the app. */
export function onNotificationTap(listener: (notification: SystemNotification) => void): () => void {
  const hear = (response: Notifications.NotificationResponse | null) => {
    if (response?.actionIdentifier !== Notifications.DEFAULT_ACTION_IDENTIFIER) return;
    listener(read(response.notification));
    // Otherwise it would count as the one that opened the app when its code starts anew.
    Notifications.clearLastNotificationResponse();
  };
  const subscription = Notifications.addNotificationResponseReceivedListener(hear);
  hear(Notifications.getLastNotificationResponse());
  return () => subscription.remove();
}

export const shownNotifications = async (): Promise<SystemNotification[]> =>
  (await Notifications.getPresentedNotificationsAsync()).map(read);

export const dismissNotification = (id: string): Promise<void> => Notifications.dismissNotificationAsync(id);

export const dismissAllNotifications = (): Promise<void> => Notifications.dismissAllNotificationsAsync();
