import { type Href, router, usePathname, useSegments } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { noteCallSignal } from '@/core/busy/call-signals';
import { closeWindows } from '@/ui';
import { isAtGate } from './at-gate';
import { callIdOf, leadsTo, pathOf, pathsTo, targetOf } from './link-map';
import { closeBeside, openTab } from './navigation';
import { openHref } from './open-href';
import { onPendingTarget, type PendingTarget, takePendingTarget } from './pending-target';
import { getRouteContext } from './route-context';
import { TABS } from './screens';

/** Opens the link that was parked last as soon as the person may see where it leads. */
export function useParkedLinks(isPastGates: boolean, employeeId: string | null): void {
  const segments = useSegments();
  const pathname = usePathname();
  const isReady = isPastGates && !isAtGate(segments);
  const open = useEffectEvent(() => {
    const target = isReady ? takePendingTarget(employeeId) : null;
    if (!target) return;
    // A sheet would lie above what is opened now.
    if (!isCall(target)) closeWindows();
    if (target.kind === 'href') return void openNotificationHref(target.href).catch(() => {});
    closeBeside();
    const path = pathOf(target.route);
    const route = target.route as Href;
    if (TABS.some((tab) => tab === path)) return openTab(route);
    // What is on screen already is not opened twice.
    return path === pathname ? router.navigate(route) : router.push(route);
  });
  useEffect(() => onPendingTarget(() => open()), []);
  useEffect(() => {
    if (isReady) open();
  }, [isReady]);
}

/** A voice call shows above whatever is open, in which somebody may be writing. */
const isCall = (target: PendingTarget): boolean =>
  target.kind === 'href' ? callIdOf(target.href) !== null : leadsTo(target.route, '/calls/[id]');

/** Opens what a notification leads to. */
export async function openNotificationHref(href: string): Promise<void> {
  const callId = callIdOf(href);
  if (callId) noteCallSignal(callId);
  const target = targetOf(href);
  const { path, conversationId } = getRouteContext();
  // The app was left there: it needs no second screen of it.
  const isHere = pathsTo(target).includes(path) || (target.kind === 'conversation' && target.id === conversationId);
  if (isHere) return 'messageId' in target ? router.setParams(messageIn(path, target.messageId)) : undefined;
  closeBeside();
  return openHref(href, { openReminders: () => router.push('/reminders') });
}

/** A space names the message that it is to show otherwise. */
const messageIn = (path: string, id?: string) => (leadsTo(path, '/project/[id]') ? { focus: id } : { m: id });
