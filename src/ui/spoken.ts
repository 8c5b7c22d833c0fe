/**
 * What a row or a card says to a screen reader: its visible parts in reading order, without those that it lacks. A mark
 * without words, such as a dot, is a part, too.
 */
export const spoken = (...parts: readonly (string | null | undefined | false)[]): string =>
  parts.filter(Boolean).join(', ');
