import { isDatedSince } from '@/core/site/site-clock';
import type { Unsent } from './unsent';

type Part = Record<string, unknown>;

/** Cards tell no seconds. */
const MINUTE_MS = 60_000;

/** When a part of a record took in what it says: one that changes says so itself, what is said once has its beginning. */
function datedAt({ updatedAt, createdAt, time, revision }: Part): string | undefined {
  const date = updatedAt ?? (revision === undefined ? (createdAt ?? time) : undefined);
  return typeof date === 'string' ? date.replace(' ', 'T') : undefined;
}

function saysSince(part: unknown, words: string, since: number): boolean {
  if (typeof part !== 'object' || part === null) return false;
  const date = datedAt(part as Part);
  const isNewer = date === undefined || isDatedSince(date, since - MINUTE_MS);
  return Object.values(part).some((one) => (one === words ? isNewer : saysSince(one, words, since)));
}

/** Whether a record has taken in words since they were written; somebody may have said the same before. */
export const hasTaken = (record: object, { words, at }: Pick<Unsent, 'words' | 'at'>): boolean =>
  words.every((text) => saysSince(record, text.trim(), at));
