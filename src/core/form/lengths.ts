import { type LengthState, lengthState } from '@/ui';

/** How long the texts among some values may be. */
export type Limits<Values> = {
  readonly [Key in keyof Values]?: Values[Key] extends string | undefined ? number : never;
};

/** What the `Input` of each text with a limit says of its length. */
export type Lengths<Values> = { [Key in keyof Values]?: LengthState };

export function lengthsOf<Values extends object>(values: Values, limits: Limits<Values>): Lengths<Values> {
  const lengths: Lengths<Values> = {};
  for (const key in limits) lengths[key] = lengthState(String(values[key] ?? ''), Number(limits[key]));
  return lengths;
}

/** Whether any of them is too long. */
export const isTooLong = <Values extends object>(values: Values, limits: Limits<Values>): boolean =>
  Object.values<LengthState | undefined>(lengthsOf(values, limits)).some((length) => length?.error);
