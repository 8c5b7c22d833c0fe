import { useGlobalSearchParams, usePathname, useSegments } from 'expo-router';
import { useEffect } from 'react';
import { setPendingTarget } from '@/core/links/pending-target';
import { routeContextOf, setRouteContext } from '@/core/links/route-context';
import { onAppActivity } from '@/platform/app-state';
import { onNotificationTap } from '@/platform/notifications';
import { hideBannerOf, useWindowOnScreen } from '@/ui';
import { dismissAlerts } from './alerts';
import { isNewTap } from './followed-taps';
import { pushDataOf } from './push-data';

/** Parks where a tapped notification leads, and keeps track of the conversation on screen. */
export function useNotificationRouting(): void {
  useEffect(listenForTaps, []);
  useRouteContext(useSegments());
}

/** Parks every tap, once. */
const listenForTaps = () =>
  onNotificationTap(async ({ id, date, sources }) => {
    const { href } = pushDataOf(sources);
    if ((await isNewTap(`${id}|${date}`)) && href) setPendingTarget({ kind: 'href', href });
  });

function useRouteContext(segments: string[]) {
  const { conversationId, projectId } = routeContextOf(segments, useGlobalSearchParams());
  const path = usePathname();
  useEffect(() => setRouteContext({ path, conversationId, projectId }), [path, conversationId, projectId]);
  const isCovered = useWindowOnScreen();
  useEffect(() => {
    if (conversationId && !isCovered) hideBannerOf(conversationId);
  }, [conversationId, isCovered]);
  useEffect(() => {
    if (!conversationId) return;
    const dismiss = () => void dismissAlerts((alert) => alert.conversationId === conversationId);
    dismiss();
    // What came while the app was away is read as soon as it is back.
    return onAppActivity((activity) => activity === 'active' && dismiss());
  }, [conversationId]);
}
