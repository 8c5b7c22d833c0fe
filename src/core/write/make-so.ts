import { isMissing, isOvertaken, isUnanswered, isUndecided } from '@/core/http/failures';
import { askAgain } from './insist';

/** Whoever waits for the outcome has waited long already. */
const LOOK_MS = 4000;

/**
 * Looks what became of a write without an answer, as long as a person would wait for it. Gives null when it can't be seen,
 * and undefined when the site isn't heard at all.
 */
export async function lookBriefly<Found>(look: () => Promise<Found>): Promise<Found | null | undefined> {
  let clock: ReturnType<typeof setTimeout> | undefined;
  const patience = new Promise<undefined>((done) => {
    clock = setTimeout(done, LOOK_MS, undefined);
  });
  const found = await Promise.race([
    askAgain(look).catch((error) => (isUnanswered(error) ? undefined : null)),
    patience,
  ]);
  clearTimeout(clock);
  return found;
}

/**
 * Has the site do what comes to nothing a second time, such as a switch. Where no answer comes, and where the site refuses
 * it as over or gone, `isSo` looks whether it is so: an earlier try has done it, or another device. It finds the very
 * words where somebody gave some along, as they must know when these went nowhere. Gives undefined then.
 */
export async function makeSo<Answer>(
  send: () => Promise<Answer>,
  isSo: () => Promise<boolean>,
): Promise<Answer | undefined> {
  try {
    return await askAgain(send);
  } catch (error) {
    const mayBeSo = isUnanswered(error) || isOvertaken(error) || isMissing(error);
    if (!mayBeSo) throw error;
    let failure = error;
    const look = () => {
      failure = error;
      return isSo().catch((unseen) => {
        // Nobody knows yet whether the refusal is one.
        if (isUndecided(unseen)) failure = unseen;
        throw unseen;
      });
    };
    if (!(await lookBriefly(look))) throw failure;
    return undefined;
  }
}
