import { isSilent } from '@/core/http/failures';
import { siteNow } from '@/core/site/site-clock';
import { CUT_MS, pause } from './insist';

/** A site that is busy may still do what it got, long after nobody waits for its answer any more, or the app has ended. */
export const LATE_MS = 60_000;

/**
 * Until when the site may still do what it was asked for at `since`, and which failed like this. What it had not got when
 * the line broke off never comes, and a site that isn't heard at all has got nothing.
 */
export const openUntil = (error: unknown, since: number, isHeard: boolean): number =>
  isSilent(error) && isHeard && siteNow() - since > CUT_MS ? since + LATE_MS : 0;

/** Looks again and again as long as it may still come. */
export async function lookUntil<Found>(time: number, look: () => Promise<Found>, againMs = 2000): Promise<Found> {
  for (;;) {
    // What comes during the last look may be missed by it.
    const isLast = siteNow() >= time;
    const found = await look();
    if (found || isLast) return found;
    await pause(againMs);
  }
}
