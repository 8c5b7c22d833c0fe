import { useGlobalSearchParams, usePathname, useSegments } from 'expo-router';
import { useEffect } from 'react';
import { setPendingTarget } from '@/core/links/pending-target';
import { routeContextOf, setRouteContext } from '@/core/links/route-context';
import { onAppActivity } from '@/platform/app-state';
import { onNotificationTap } from '@/platform/notifications';
import { hideBannerOf } from '@/ui';
import { dismissAlerts } from './alerts';
import { pushDataOf } from './push-data';

/** Parks where a tapped notification leads, and keeps track of the conversation on screen. */
export function useNotificationRouting(): void {
  useEffect(listenForTaps, []);
  useRouteContext(useSegments());
}

const handledTaps = new Set<string>();

/** Parks every tap. The one that opened the app may come twice. */
const listenForTaps = () =>
  onNotificationTap(({ id, date, sources }) => {
    const key = `${id}|${date}`;
    if (handledTaps.has(key)) return;
    handledTaps.add(key);
    const { href } = pushDataOf(sources);
    if (href) setPendingTarget({ kind: 'href', href });
  });

function useRouteContext(segments: string[]) {
  const { conversationId, projectId } = routeContextOf(segments, useGlobalSearchParams());
  const path = usePathname();
  useEffect(() => setRouteContext({ path, conversationId, projectId }), [path, conversationId, projectId]);
  useEffect(() => {
    if (!conversationId) return;
    hideBannerOf(conversationId);
    const dismiss = () => void dismissAlerts((data) => data.conversationId === conversationId);
    dismiss();
    // What came while the app was away is read as soon as it is back.
    return onAppActivity((activity) => activity === 'active' && dismiss());
  }, [conversationId]);
}
