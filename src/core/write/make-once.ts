import { ErrorCodes } from '@/contracts/errors';
import { hasCode, isUnanswered } from '@/core/http/failures';
import { isSame } from '@/core/is-same';
import { ownName } from '@/core/session/session';
import { siteNow } from '@/core/site/site-clock';
import { askAgain } from './insist';

type Thing = { id: string };

/** What the site was asked to make without giving an answer, by which name, and when. */
type Lost<Asked, Made> = {
  asked: Asked;
  name: string;
  since: number;
  /** What turned out to have come of it. */
  made?: Made | null;
  /** It was to become something else, and nobody knows how far that went. */
  isChanging?: boolean;
};

/** Keeps such a try for as long as the words of the form from which it came, as another form means another thing. */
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
  make: (asked: Asked, name: string) => Promise<Made>;
  /** Left out where the site takes every try for another thing; else it makes only one of what has the same name. */
  newName?: () => string;
  /** What has come of an earlier try after all. */
  find: (asked: Asked, since: number) => Promise<Made | null>;
  /** Makes that what is wanted now. What can't become it is called off, which gives false. */
  change?: (id: string, before: Asked, wanted: Asked) => Promise<boolean>;
};

/**
 * Makes one thing, however many tries that takes and whatever the person changes between them: what a try without an
 * answer has made all the same is taken instead.
 */
export async function makeOnce<Asked, Made extends Thing>(
  lost: LostTry<Asked, Made>,
  asked: Asked,
  { make, newName, find, change }: Making<Asked, Made>,
): Promise<Made> {
  const before = lost.current;
  const isRepeated = before !== null && !before.isChanging && isSame(before.asked, asked);
  // Found once: its name may be changed by now.
  const made =
    before && !(isRepeated && newName) ? (before.made ?? (await find(before.asked, before.since))) : before?.made;
  if (before) lost.current = { ...before, made, isChanging: before.isChanging || Boolean(made && !isRepeated) };
  const canStay = made && (isRepeated || (await change?.(made.id, before!.asked, asked)));
  const tried = isRepeated ? before : { asked, name: newName?.() ?? '', since: siteNow() };
  // Noted before it goes out: the app may end before the answer comes.
  lost.current = canStay ? null : tried;
  if (canStay) return made;
  const lookInstead = async (error: unknown) => {
    const found = await find(asked, tried.since).catch(() => null);
    if (found) return found;
    throw error;
  };
  const isTaken = (error: unknown) => hasCode(error, ErrorCodes.DUPLICATE_ACTION);
  const tryNow = () =>
    make(asked, tried.name).catch((error) => (isTaken(error) ? lookInstead(error) : Promise.reject(error)));
  try {
    const answer = await askAgain(tryNow, newName ? tryNow : lookInstead);
    lost.current = null;
    return answer;
  } catch (error) {
    if (!isUnanswered(error) && !isTaken(error)) lost.current = null;
    throw error;
  }
}
