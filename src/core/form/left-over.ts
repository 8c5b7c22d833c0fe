import type { Entered } from './entered';

/** Nothing when it is of another kind than what the form takes there: the app may have been renewed since. */
export function asKindOf(begun: unknown, left: unknown): unknown {
  if (begun instanceof Date) return Number.isNaN(Date.parse(String(left))) ? undefined : new Date(left as string);
  // What nobody has chosen yet is an id, once it is chosen.
  if (begun === undefined || begun === null) return left === null || typeof left === 'string' ? left : undefined;
  if (Array.isArray(begun)) return Array.isArray(left) ? left : undefined;
  if (typeof begun !== 'object') return typeof left === typeof begun ? left : undefined;
  const parts = Object.entries(begun).map(([name, part]) => [name, asKindOf(part, Object(left)[name])]);
  return parts.some(([, part]) => part === undefined) ? undefined : Object.fromEntries(parts);
}

/** What a form that begins like this can take up of what was entered before, perhaps in another run of the app. */
export function takenUp({ mine, over }: Entered, begun: object): Entered {
  const left = Object.entries(begun).map(([field, value]) => [field, asKindOf(value, mine[field])] as const);
  const known = left.filter(([, value]) => value !== undefined);
  return {
    mine: Object.fromEntries(known),
    over: Object.fromEntries(known.map(([field]) => [field, over[field]])),
  };
}
