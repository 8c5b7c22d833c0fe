/** How far the site's clock is ahead of the device's, which may show any time. */
let ahead = 0;

/** Takes in the time that a site told, asked for at the given time of the device. */
export function setSiteTime(told: string | undefined, askedAt: number): void {
  const time = Date.parse(told ?? '');
  if (!Number.isNaN(time)) ahead = time - (askedAt + Date.now()) / 2;
}

/** By how much the site's clock may differ from what the device takes it for. */
const ERROR_MS = 10_000;

/** Whether the site made something after a moment of its own clock. */
export const isDatedSince = (date: string, since: number): boolean => Date.parse(date) > since - ERROR_MS;

/** The time as the site sees it, which alone compares with what the site dates; `at` is a time of the device. */
export const siteNow = (at = Date.now()): number => at + ahead;
