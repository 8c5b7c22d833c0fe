import { dismissNotification, shownNotifications } from '@/platform/notifications';
import { type PushData, pushDataOf } from './push-data';

type PresentedAlert = { identifier: string; data: PushData };

/** The notifications in the system's shade. */
export async function presentedAlerts(): Promise<PresentedAlert[]> {
  const shown = await shownNotifications().catch(() => []);
  return shown.map(({ id, sources }) => ({ identifier: id, data: pushDataOf(sources) }));
}

/** Removes those that nobody needs any more. */
export async function dismissAlerts(isMeant: (data: PushData) => boolean): Promise<void> {
  const meant = (await presentedAlerts()).filter(({ data }) => isMeant(data));
  await Promise.all(meant.map(({ identifier }) => dismissNotification(identifier).catch(() => {})));
}
