import { useState } from 'react';
import { isTooLong, type Limits, lengthsOf } from './lengths';

const isSame = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other);

/**
 * What a form holds: what it began with, and what the person makes of that. What they leave alone follows the
 * beginning, which another device may change meanwhile; a function gives one that stays. What must fit together, such as
 * start and end, is one value. `left` is what they had entered before. Each text with a limit has its place in `lengths`, for its `Input` to say, and in `isTooLong`.
 */
export function useFormValues<Values extends object>(
  begun: Values | (() => Values),
  { limits = {}, left = {} }: { limits?: Limits<Values>; left?: Partial<Values> } = {},
) {
  const [first] = useState(begun);
  const beginning = typeof begun === 'function' ? first : begun;
  const [entered, setEntered] = useState(left);
  const changesIn = (some: Partial<Values>) => {
    const keys = (Object.keys(some) as (keyof Values)[]).filter((key) => !isSame(some[key], beginning[key]));
    return Object.fromEntries(keys.map((key) => [key, some[key]])) as Partial<Values>;
  };
  const changes = changesIn(entered);
  const values = { ...beginning, ...entered };
  return {
    values,
    lengths: lengthsOf(values, limits),
    isTooLong: isTooLong(values, limits),
    /** What is put back as it was counts as left alone. */
    change: (some: Partial<Values>) => setEntered((now) => changesIn({ ...now, ...some })),
    /** What differs from the beginning. */
    changes,
    hasChanges: Object.keys(changes).length > 0,
  };
}
