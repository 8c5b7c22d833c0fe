import { useState } from 'react';
import { changesOf, type Entered, enter, NOTHING, newerTexts } from './entered';
import { isTooLong, type Limits, notesOf } from './notes';

/**
 * What a form holds: what it began with, and what the person makes of that. What they leave alone follows the
 * beginning, which another device may change meanwhile; a function gives one that stays. What must fit together, such as
 * start and end, is one value. `left` is what they had entered before. What is to be said of a text stands in `notes`,
 * for its `Input`; `isTooLong` tells of those with a limit.
 */
export function useFormValues<Values extends object>(
  begun: Values | (() => Values),
  { limits = {}, left = NOTHING }: { limits?: Limits<Values>; left?: Entered } = {},
) {
  const [first] = useState(begun);
  const beginning = typeof begun === 'function' ? first : begun;
  const [entered, setEntered] = useState(left);
  const [sent, setSent] = useState(NOTHING.mine);
  const around = { now: beginning as Record<string, unknown>, sent };
  const changes = changesOf(entered, around) as Partial<Values>;
  const values = { ...beginning, ...changes };
  const notes = notesOf(values, limits);
  for (const [field, newer] of Object.entries(newerTexts(entered, around))) {
    const key = field as keyof Values;
    notes[key] = { ...notes[key], newer };
  }
  return {
    values,
    notes,
    isTooLong: isTooLong(values, limits),
    entered,
    /** Goes on with what was entered before, where that is known only now. */
    takeUp: setEntered,
    /** What is put back as it was counts as left alone, unless something else may have arrived meanwhile. */
    change: (some: Partial<Values>) => setEntered((now) => enter(now, some as Record<string, unknown>, around)),
    /** To be told when what was entered has gone out, and nobody knows how far. */
    holdSent: () => setSent(entered.mine),
    /** What differs from the beginning: all that is to go out. */
    changes,
    hasChanges: Object.keys(changes).length > 0,
  };
}
