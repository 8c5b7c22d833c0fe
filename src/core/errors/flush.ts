import { consentsLoaded, hasConsent } from '@/core/consents/consents';
import { CLIENT, CLIENT_VERSION } from '@/core/http/client';
import type { Server } from '@/core/site/site-model';
import { getServer, hasChosenServer } from '@/core/site/site-store';
import { limitTime } from '@/core/time-limit';
import { changeQueue, type QueuedReport, queuedReports } from './queue';

const MAX_AGE_MS = 86_400_000;
const MAX_ATTEMPTS = 3;
const MAX_SENDS = 10;
const TIMEOUT_MS = 10_000;

/** Nobody's errors leave the phone before they accepted the privacy statement, nor without a site to send them to. */
export const reportingAllowed = (): boolean => consentsLoaded() && hasConsent('privacy') && hasChosenServer();

let running: Promise<void> | null = null;

/** Sends what waits; while that runs, a second call joins it. */
export function flushErrorReports(): Promise<void> {
  running ??= flush().finally(() => {
    running = null;
  });
  return running;
}

async function flush(): Promise<void> {
  await queuedReports();
  if (!consentsLoaded()) return;
  if (!reportingAllowed()) return changeQueue(() => []);
  const site = getServer();
  const isDue = ({ serverId, at }: QueuedReport) => serverId === site.id && Date.now() - at <= MAX_AGE_MS;
  await changeQueue((now) => now.filter(isDue));
  for (const report of (await queuedReports()).slice(0, MAX_SENDS)) {
    if (!(await send(site, report.body))) return noteFailure(report.id);
    await changeQueue((now) => now.filter((one) => one.id !== report.id));
  }
}

const noteFailure = (id: string): Promise<void> =>
  changeQueue((now) =>
    now
      .map((report) => (report.id === id ? { ...report, attempts: report.attempts + 1 } : report))
      .filter((report) => report.attempts < MAX_ATTEMPTS),
  );

/** Whether the site is done with the report. One that it refuses would be refused again, and counts as done. */
async function send(site: Server, body: string): Promise<boolean> {
  const { signal, stop } = limitTime(TIMEOUT_MS);
  try {
    const { status } = await fetch(`${site.apiUrl}/api/v1/errors/tunnel`, {
      method: 'POST',
      headers: {
        'Content-Type': 'application/x-sentry-envelope',
        'X-Client': CLIENT,
        'X-Client-Version': CLIENT_VERSION,
      },
      body,
      signal,
      credentials: 'omit',
    });
    return status < 500 && status !== 408 && status !== 429;
  } catch {
    return false;
  } finally {
    stop();
  }
}
