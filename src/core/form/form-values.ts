import { useState } from 'react';
import { isSame } from '@/core/is-same';
import { isTooLong, type Limits, lengthsOf } from './lengths';

/**
 * What a form holds: what it began with, and what the person makes of that. What they leave alone follows the
 * beginning, which another device may change meanwhile; a function gives one that stays. What must fit together, such as
 * start and end, is one value. `left` is what they had entered before. Each text with a limit has its place in `lengths`,
 * for its `Input` to say, and in `isTooLong`.
 */
export function useFormValues<Values extends object>(
  begun: Values | (() => Values),
  { limits = {}, left = {} }: { limits?: Limits<Values>; left?: Partial<Values> } = {},
) {
  const [first] = useState(begun);
  const beginning = typeof begun === 'function' ? first : begun;
  const [entered, setEntered] = useState(left);
  const [sent, setSent] = useState<Partial<Values>>({});
  const changesIn = (some: Partial<Values>, meant: Partial<Values> = {}) => {
    const isMeant = (key: keyof Values) => key in meant || !isSame(some[key], beginning[key]);
    const keys = (Object.keys(some) as (keyof Values)[]).filter(isMeant);
    return Object.fromEntries(keys.map((key) => [key, some[key]])) as Partial<Values>;
  };
  const changes = changesIn(entered);
  const values = { ...beginning, ...entered };
  return {
    values,
    lengths: lengthsOf(values, limits),
    isTooLong: isTooLong(values, limits),
    entered,
    /** What is put back as it was counts as left alone, unless something else may have arrived meanwhile. */
    change: (some: Partial<Values>) => setEntered((now) => changesIn({ ...now, ...some }, sent)),
    /** To be told when what was entered has gone out, and nobody knows how far. */
    holdSent: () => setSent(entered),
    /** What differs from the beginning. */
    changes,
    hasChanges: Object.keys(changes).length > 0,
  };
}
