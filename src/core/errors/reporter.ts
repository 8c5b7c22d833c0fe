import { CLIENT_VERSION } from '@/core/http/client';
import { getServer, onServerChange } from '@/core/site/site-store';
import { onAppActivity } from '@/platform/app-state';
import { device } from '@/platform/device';
import { newId } from '@/platform/id';
import { onUncaughtError, onUnhandledRejection } from '@/platform/runtime-errors';
import { deviceFacts } from './device-facts';
import { buildEnvelope, type ErrorLike, type ErrorSource, toErrorLike } from './envelope';
import { flushErrorReports, reportingAllowed } from './flush';
import { changeQueue } from './queue';

const MAX_REPORTS_PER_RUN = 20;
const DUPLICATE_WINDOW_MS = 60_000;
const FIRST_FLUSH_MS = 5000;
const FLUSH_DELAY_MS = 1500;
const FATAL_WAIT_MS = 600;

export type ReportOptions = { source?: ErrorSource; fatal?: boolean; tags?: Record<string, string> };

const lastTaken = new Map<string, number>();
let taken = 0;
let flushTimer: ReturnType<typeof setTimeout> | undefined;
let installed = false;

/** Reports an unexpected error to the makers, without anything private. Never fails, and shows nothing. */
export async function reportError(thrown: unknown, options: ReportOptions = {}): Promise<void> {
  try {
    const error = toErrorLike(thrown);
    if (!reportingAllowed() || !isWorthTaking(error)) return;
    await changeQueue((now) => [...now, takeReport(error, options)]);
    if (options.fatal) await flushErrorReports();
    else scheduleFlush(FLUSH_DELAY_MS);
  } catch {
    // An error of the reporter would only bring the next report.
  }
}

/** A fault in a loop shall neither fill the queue nor hide the next fault. */
function isWorthTaking({ name, message, stack }: ErrorLike): boolean {
  const firstCall = stack
    ?.split('\n')
    .slice(1)
    .find((line) => line.trim());
  const signature = [name, message, firstCall?.trim().slice(0, 120)].join(':');
  const now = Date.now();
  if (now - (lastTaken.get(signature) ?? Number.NEGATIVE_INFINITY) < DUPLICATE_WINDOW_MS) return false;
  if (taken >= MAX_REPORTS_PER_RUN) return false;
  lastTaken.set(signature, now);
  taken += 1;
  return true;
}

function takeReport(error: ErrorLike, { source = 'caught', fatal = false, tags }: ReportOptions) {
  const now = new Date();
  const body = buildEnvelope({
    error,
    eventId: newId().replaceAll('-', '').toLowerCase(),
    timestamp: now.toISOString(),
    release: CLIENT_VERSION,
    build: device.buildNumber,
    device: deviceFacts(),
    source,
    isFatal: fatal,
    tags,
  });
  return { id: newId(), at: now.getTime(), serverId: getServer().id, attempts: 0, body };
}

function scheduleFlush(delay: number) {
  clearTimeout(flushTimer);
  flushTimer = setTimeout(() => void flushErrorReports().catch(() => {}), delay);
}

/** Hears of every error that nobody caught, from now on. */
export function installErrorReporter(): void {
  if (installed) return;
  installed = true;
  onUncaughtError((error, fatal, passOn) => {
    const reported = reportError(error, { source: 'global', fatal });
    if (!fatal) return passOn();
    // The app ends with the next handler, so the report gets a moment to leave first.
    const waited = new Promise((resolve) => setTimeout(resolve, FATAL_WAIT_MS));
    void Promise.race([reported, waited]).then(passOn);
  });
  onUnhandledRejection((reason) => void reportError(reason, { source: 'unhandledrejection' }));
  onAppActivity((activity) => {
    if (activity === 'active') scheduleFlush(0);
  });
  onServerChange((change) => {
    if (change === 'choice') scheduleFlush(FLUSH_DELAY_MS);
  });
  scheduleFlush(FIRST_FLUSH_MS);
}
