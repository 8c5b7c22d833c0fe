import { useState } from 'react';

const isSame = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other);

/**
 * What a form holds: what it began with, and what the person makes of that. What they leave alone follows the
 * beginning, which another device may change meanwhile; a function gives one that stays. `left` is what they had entered
 * before.
 */
export function useFormValues<Values extends object>(begun: Values | (() => Values), left: Partial<Values> = {}) {
  const [first] = useState(begun);
  const beginning = typeof begun === 'function' ? first : begun;
  const [entered, setEntered] = useState(left);
  const keys = (Object.keys(entered) as (keyof Values)[]).filter((key) => !isSame(entered[key], beginning[key]));
  return {
    values: { ...beginning, ...entered },
    change: (some: Partial<Values>) => setEntered((now) => ({ ...now, ...some })),
    /** What differs from the beginning. */
    changes: Object.fromEntries(keys.map((key) => [key, entered[key]])) as Partial<Values>,
    hasChanges: keys.length > 0,
  };
}
