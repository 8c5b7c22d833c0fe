import { type Href, router, useGlobalSearchParams, useSegments } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { onPendingTarget, setPendingTarget, takePendingTarget } from '@/core/links/pending-target';
import { onAppActivity } from '@/platform/app-state';
import { onNotificationTap } from '@/platform/notifications';
import { dismissAlerts } from './alerts';
import { openNotificationHref } from './presentation';
import { pushDataOf } from './push-data';
import { routeContextOf, setRouteContext } from './route-context';

/** Opens what was tapped as soon as the person may see it, and keeps track of the conversation on screen. */
export function useNotificationRouting(isPastGates: boolean): void {
  const segments: string[] = useSegments();
  useEffect(listenForTaps, []);
  usePendingTargets(isPastGates && !isOnTheWay(segments));
  useRouteContext(segments);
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

/** Whether the router still shows a gate, from which it goes on by itself: that would close what is opened now. */
const isOnTheWay = ([first, second]: string[]): boolean =>
  first === undefined || ['(launch)', '(auth)', 'suspended', 'update'].includes(first) || second === 'ai-notice';

function usePendingTargets(isReady: boolean) {
  const open = useEffectEvent(() => {
    const target = isReady ? takePendingTarget() : null;
    if (target?.kind === 'href') openNotificationHref(target.href).catch(() => {});
    if (target?.kind === 'route') router.push(target.route as Href);
  });
  useEffect(() => onPendingTarget(() => open()), []);
  useEffect(() => {
    if (isReady) open();
  }, [isReady]);
}

function useRouteContext(segments: string[]) {
  const { conversationId } = routeContextOf(segments, useGlobalSearchParams());
  useEffect(() => {
    setRouteContext({ conversationId });
    if (!conversationId) return;
    const dismiss = () => void dismissAlerts((data) => data.conversationId === conversationId);
    dismiss();
    // What came while the app was away is read as soon as it is back.
    return onAppActivity((activity) => activity === 'active' && dismiss());
  }, [conversationId]);
}
