import { onSignedIn } from '@/core/session/session';

let last = new Map<string, Promise<unknown>>();
// What waits for its turn until then would go out in somebody else's name.
onSignedIn(() => {
  last = new Map();
});

/**
 * Sends what is written to one place one after the other: an older write that arrives late would undo a newer one, and
 * the newer one may have to know of it.
 */
export function inTurn<Answer>(place: string, write: () => Promise<Answer>): Promise<Answer> {
  const turns = last;
  const turn = (turns.get(place) ?? Promise.resolve())
    .catch(() => {})
    .then(() => {
      if (turns !== last) throw new Error('The sign-in has ended');
      return write();
    });
  turns.set(place, turn);
  return turn;
}

/** Whether nothing else has been written there since: what the site says until then is about to change. */
export const isLastTurn = (place: string, turn: Promise<unknown>): boolean => last.get(place) === turn;
