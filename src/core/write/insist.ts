import { isPassing, isUnanswered, isUndecided } from '@/core/http/failures';

const PAUSE_MS = 3000;

export const pause = (ms: number) => new Promise<void>((done) => void setTimeout(done, ms));

/**
 * Tells the site something that is decided already, again and again until it has answered anything: on a bad line a
 * hang-up would otherwise leave the other one in the call. Rejects with a refusal, or with the last failure.
 */
export async function insist<Answer>(tell: () => Promise<Answer>, forMs: number, pauseMs = PAUSE_MS): Promise<Answer> {
  const giveUpAt = Date.now() + forMs;
  for (;;) {
    try {
      return await tell();
    } catch (error) {
      if (!isUndecided(error) || Date.now() >= giveUpAt) throw error;
    }
    await pause(pauseMs);
  }
}

/** An answer that is lost sooner than this went with its line, which is often there again at once. */
export const CUT_MS = 5000;

/** Asks, and once more where the line broke off, or what `again` does to learn what became of it. */
export async function askAgain<Answer>(
  ask: () => Promise<Answer>,
  again: (error: unknown) => Promise<Answer> = ask,
): Promise<Answer> {
  const begunAt = Date.now();
  try {
    return await ask();
  } catch (error) {
    if (!isUnanswered(error) || Date.now() - begunAt > CUT_MS) throw error;
    return again(error).catch((refusal) => {
      throw isPassing(refusal) ? error : refusal;
    });
  }
}
