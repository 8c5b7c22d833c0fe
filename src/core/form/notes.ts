import { type LengthState, lengthState } from '@/ui';

/** How long the texts among some values may be. */
export type Limits<Values> = {
  readonly [Key in keyof Values]?: Values[Key] extends string | readonly string[] | undefined ? number : never;
};

/** What the `Input` of each text says below it: its length, and what somebody else has put in its place meanwhile. */
export type Notes<Values> = { [Key in keyof Values]?: LengthState & { newer?: string } };

export function notesOf<Values extends object>(values: Values, limits: Limits<Values>): Notes<Values> {
  const notes: Notes<Values> = {};
  for (const key in limits) notes[key] = lengthState(String(values[key] ?? ''), Number(limits[key]));
  return notes;
}

/** Whether any of them is too long. */
export const isTooLong = <Values extends object>(values: Values, limits: Limits<Values>): boolean =>
  Object.values<LengthState | undefined>(notesOf(values, limits)).some((note) => note?.error);
