import type { NotificationBadgeDto } from '@/contracts/notifications';
import { request } from '@/core/http/client';
import { queryClient } from '@/core/query/query-client';
import { setIconBadge } from '@/platform/notifications';
import { presentedAlerts } from './alerts';

let shown: number | null = null;

/** Puts a number on the app's icon. */
export function showBadge(count: number): void {
  const next = Number.isFinite(count) ? Math.max(0, Math.floor(count)) : 0;
  if (next === shown) return;
  shown = next;
  write(next).catch(() => {
    shown = null;
  });
}

async function write(count: number) {
  if (count > 0) return setIconBadge(count);
  // Zero empties the whole shade, and with it the notice of a call that rings. The next number comes soon enough.
  const isCalled = (await presentedAlerts()).some(({ kind }) => kind === 'call');
  if (shown !== 0) return;
  if (isCalled) shown = null;
  else await setIconBadge(0);
}

/** Asks the site for the number. */
export async function refreshBadge(): Promise<void> {
  const badge = await queryClient
    .fetchQuery({
      queryKey: ['push', 'badge'],
      queryFn: () => request('GET', '/notifications/badge') as Promise<Partial<NotificationBadgeDto> | null>,
      staleTime: 0,
      retry: false,
      meta: { persist: false },
    })
    .catch(() => undefined);
  if (badge !== undefined) showBadge(badge?.total ?? 0);
}
