import { hashKey, type QueryKey } from '@tanstack/react-query';
import { queryClient } from '@/core/query/query-client';
import { dismissNotification, shownNotifications } from '@/platform/notifications';
import { type PushData, pushDataOf } from './push-data';

/** A notification in the system's shade. What came while the app was behind others may have nothing but its words. */
export type Alert = PushData & { id: string; title: string; body: string };

export async function presentedAlerts(): Promise<Alert[]> {
  const shown = await shownNotifications().catch(() => []);
  return shown.map(({ id, title, body, sources }) => ({ id, title, body, ...pushDataOf(sources) }));
}

const remove = (alerts: Alert[]) => Promise.all(alerts.map(({ id }) => dismissNotification(id).catch(() => {})));

/** Removes those that nobody needs any more. */
export async function dismissAlerts(isMeant: (alert: Alert) => boolean): Promise<void> {
  await remove((await presentedAlerts()).filter(isMeant));
}

/** From now on removes what somebody has read, here or elsewhere, as a list of the site tells it. */
export function dismissRead<List>(listKey: QueryKey, isRead: (alert: Alert, list: List) => boolean): void {
  const hash = hashKey(listKey);
  // The list knows of those that were there when the site was asked for it; of a later one it may not.
  let known = Promise.resolve<Alert[]>([]);
  let there = known;
  queryClient.getQueryCache().subscribe((event) => {
    if (event.type !== 'updated' || event.query.queryHash !== hash) return;
    const { query, action } = event;
    if (action.type === 'fetch') there = presentedAlerts();
    if (action.type !== 'success') return;
    const list = query.state.data as List;
    known = (action.manual ? known : there).then((alerts) => {
      const isLeft = (alert: Alert) => !isRead(alert, list);
      void remove(alerts.filter((alert) => !isLeft(alert)));
      return alerts.filter(isLeft);
    });
  });
}
