import type { CallDto } from '@/contracts/calls';
import { callIdOf } from '@/core/links/link-map';
import { dismissAlerts, presentedAlerts } from '@/core/push/alerts';
import type { PushData } from '@/core/push/push-data';
import { staleCallAlert } from '../rules/call-rules';

const callOf = ({ kind, href }: PushData): string | null => (kind === 'call' ? callIdOf(href) : null);

type KnownCall = Pick<CallDto, 'mode' | 'status' | 'participants'>;

export const dismissCallAlerts = (callId: string): Promise<void> => dismissAlerts((data) => callOf(data) === callId);

/** Removes the notifications of calls that no longer invite to anything. */
export async function sweepCallAlerts(
  lookUp: (callId: string) => KnownCall | null | Promise<KnownCall | null>,
  viewerId: string,
): Promise<void> {
  const ids = new Set((await presentedAlerts()).flatMap(({ data }) => callOf(data) ?? []));
  const stale = new Set<string | null>();
  for (const id of ids) {
    const call = await lookUp(id);
    if (call && staleCallAlert(call, viewerId)) stale.add(id);
  }
  if (stale.size) await dismissAlerts((data) => stale.has(callOf(data)));
}
