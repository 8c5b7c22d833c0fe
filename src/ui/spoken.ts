/**
 * What a row or a card says to a screen reader: its visible parts in reading order, without those that it lacks. A mark
 * without words, such as a dot, is a part, too.
 */
export const spoken = (...parts: readonly (string | null | undefined | false)[]): string =>
  parts.filter(Boolean).join(', ');

/** What a line on a phone shows of the smaller letters; those of Chinese are twice as wide. */
const LINE_WIDTH = 48;
const isWide = (letter: string): boolean => letter >= '\u2e80';

/** As much of a long text as others see of it on so many lines. */
export function shownOn(lines: number, text: string): string {
  let room = lines * LINE_WIDTH;
  let end = 0;
  for (const letter of text) {
    room -= isWide(letter) ? 2 : 1;
    if (room < 0) return `${text.slice(0, end)}…`;
    end += letter.length;
  }
  return text;
}
