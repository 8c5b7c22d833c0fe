import { isUnanswered } from '@/core/http/failures';
import { askAgain } from '@/core/http/insist';
import { ownName } from '@/core/session/session';
import { siteNow } from '@/core/site/site-clock';

type Thing = { id: string };

/** What the site was asked to make without giving an answer, and when. */
type Lost<Asked, Made> = {
  asked: Asked;
  since: number;
  /** What turned out to have come of it. */
  made?: Made | null;
  /** It was to become something else, and nobody knows how far that went. */
  isChanging?: boolean;
};

/** Keeps such a try for as long as the form from which it came, as another form means another thing. */
export type LostTry<Asked, Made = Thing> = { current: Lost<Asked, Made> | null };

const lostTries = new Map<string, LostTry<never>>();

/**
 * Keeps a lost try by what it was to make, for what no form stands for: as long as the app runs, or as long as the next
 * one for the same can be meant as its second try.
 */
export function lostTryOf<Asked>(made: string, forMs = Number.POSITIVE_INFINITY): LostTry<Asked> {
  const name = ownName(made);
  const known: LostTry<never> = lostTries.get(name) ?? { current: null };
  if (known.current && siteNow() - known.current.since > forMs) known.current = null;
  lostTries.set(name, known);
  return known as LostTry<Asked>;
}

type Making<Asked, Made> = {
  make: (asked: Asked, since: number) => Promise<Made>;
  /**
   * Left out where the site takes every try for another thing; else it answers a repeated one as before. Its name must
   * go with `since`, as what was called off is made anew.
   */
  isNamed?: boolean;
  /** What has come of an earlier try after all. */
  find: (asked: Asked, since: number) => Promise<Made | null>;
  /** Makes that what is wanted now. What can't become it is called off, which gives false. */
  change?: (id: string, before: Asked, wanted: Asked) => Promise<boolean>;
};

const isSame = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other);

/**
 * Makes one thing, however many tries that takes and whatever the person changes between them: what a try without an
 * answer has made all the same is taken instead.
 */
export async function makeOnce<Asked, Made extends Thing>(
  lost: LostTry<Asked, Made>,
  asked: Asked,
  { make, isNamed = false, find, change }: Making<Asked, Made>,
): Promise<Made> {
  const before = lost.current;
  const isRepeated = before !== null && !before.isChanging && isSame(before.asked, asked);
  // Found once: its name may be changed by now.
  if (before && !(isRepeated && isNamed)) before.made ??= await find(before.asked, before.since);
  const made = before?.made;
  if (made && !isRepeated) before.isChanging = true;
  const canStay = made && (isRepeated || (await change?.(made.id, before.asked, asked)));
  lost.current = null;
  if (canStay) return made;
  const since = isRepeated ? before.since : siteNow();
  const findInstead = async (error: unknown) => {
    const found = isNamed ? null : await find(asked, since).catch(() => null);
    if (found) return found;
    throw error;
  };
  try {
    return await askAgain(() => make(asked, since), findInstead);
  } catch (error) {
    if (isUnanswered(error)) lost.current = { asked, since };
    throw error;
  }
}
