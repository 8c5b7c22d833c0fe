/** Values for the "{name}" places of a text. Only numbers choose between singular and plural. */
export type Params = Record<string, string | number>;

/** Splitting a text by this gives its literal pieces and, between them, the names of its places. */
export const PLACEHOLDER = /\{([A-Za-z_]\w*)\}/g;

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];
const MONTH_SOURCES: Record<string, string> = { mon: 'm', mon2: 'm2' };

/** Puts the values into the text in one pass, so that a value holding "{n}" or "$&" stays as it is. */
export function fill(text: string, params?: Params): string {
  if (!params) return text;
  return text.replace(PLACEHOLDER, (place, name: string) => String(params[name] ?? monthName(name, params) ?? place));
}

/** English dates write "{mon}" where the Chinese key has the month's number, "{m}". */
function monthName(name: string, params: Params): string | undefined {
  const source = MONTH_SOURCES[name];
  return source && MONTHS[Number(params[source]) - 1];
}

/** A value may be written "singular|plural": the singular shows when the text holds one number and that is 1. */
export function choosePlural(value: string, numbers: readonly number[]): string {
  const [singular, plural] = value.split('|');
  if (plural === undefined) return value;
  return numbers.length === 1 && numbers[0] === 1 ? singular! : plural;
}
