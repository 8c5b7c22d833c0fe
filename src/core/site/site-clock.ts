/** How far the site's clock is ahead of the device's, which may show any time. */
let ahead = 0;

/** Takes in the time that a site told, asked for at the given time of the device. */
export function setSiteTime(told: string | undefined, askedAt: number): void {
  const time = Date.parse(told ?? '');
  if (!Number.isNaN(time)) ahead = time - (askedAt + Date.now()) / 2;
}

/** The time as the site sees it, which alone compares with what the site dates; `at` is a time of the device. */
export const siteNow = (at = Date.now()): number => at + ahead;
