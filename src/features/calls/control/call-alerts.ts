import type { CallDto } from '@/contracts/calls';
import { callIdOf } from '@/core/links/link-map';
import { dismissAlerts, presentedAlerts } from '@/core/push/alerts';
import { type PushData, readTag } from '@/core/push/push-data';
import { staleCallAlert } from '../rules/call-rules';

const callOf = ({ kind, href, tag }: PushData): string | null =>
  kind === 'call' ? (callIdOf(href) ?? readTag(tag).id) : null;

type KnownCall = Pick<CallDto, 'mode' | 'status' | 'participants'>;

export const dismissCallAlerts = (callId: string): Promise<void> => dismissAlerts((alert) => callOf(alert) === callId);

/** Removes the notifications of calls that no longer invite to anything. */
export async function sweepCallAlerts(
  lookUp: (callId: string) => KnownCall | null | Promise<KnownCall | null>,
  viewerId: string,
): Promise<void> {
  const ids = new Set((await presentedAlerts()).flatMap((alert) => callOf(alert) ?? []));
  const stale = new Set<string | null>();
  for (const id of ids) {
    const call = await lookUp(id);
    if (call && staleCallAlert(call, viewerId)) stale.add(id);
  }
  if (stale.size) await dismissAlerts((alert) => stale.has(callOf(alert)));
}
