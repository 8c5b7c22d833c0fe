import type { NativeClient } from '@/contracts/client';
import type { ReleasePolicy } from './release-policy';

/** Its numbers from the left. A part that begins with no digit counts as 0, so that "1.2.3-beta" equals "1.2.3". */
const numbersOf = (version: string): number[] => version.split(/[.+-]/).map((part) => Number.parseInt(part, 10) || 0);

/** -1 when `a` is the lower version, 1 when it is the higher one. */
export function compareVersions(a: string, b: string): -1 | 0 | 1 {
  const left = numbersOf(a);
  const right = numbersOf(b);
  for (let index = 0; index < Math.max(left.length, right.length); index++) {
    const difference = (left[index] ?? 0) - (right[index] ?? 0);
    if (difference) return difference < 0 ? -1 : 1;
  }
  return 0;
}

type Policy = ReleasePolicy | null | undefined;

/** A policy comes as the site wrote it, so that an entry may be anything. */
const versionOf = (entry: unknown): string | null => (typeof entry === 'string' && entry.trim()) || null;

export const latestVersion = (policy: Policy, client: NativeClient): string | null =>
  versionOf(policy?.latest?.[client]);

/** Whether the site refuses this version. */
export function isBelowMinimum(policy: Policy, client: NativeClient, version: string): boolean {
  const minimum = versionOf(policy?.minimum?.[client]);
  return minimum !== null && compareVersions(version, minimum) < 0;
}

/** The newer version to offer. One that is refused is led to the update screen instead. */
export function offeredVersion(policy: Policy, client: NativeClient, current: string): string | null {
  const latest = latestVersion(policy, client);
  if (!latest || isBelowMinimum(policy, client, current)) return null;
  return compareVersions(latest, current) > 0 ? latest : null;
}

/** Putting off a version silences it and every lower one. */
export const shouldPrompt = (offered: string | null, dismissed: string | null): boolean =>
  offered !== null && (!dismissed || compareVersions(offered, dismissed) > 0);
