import { oncePer } from '@/core/once-per';

/** Characters that are as wide as they are high. */
const WIDE = /[\u2E80-\u9FFF\uAC00-\uD7AF\uF900-\uFAFF\uFF00-\uFFEF]/;
const WIDE_PX = 13;
const NARROW_PX = 7;
/** What a text is wider for being bold. */
const BOLD_PX = 6;

/** The width of a text in a cell, near enough to lay out a table without measuring it. */
function widthOf(text: string): number {
  const characters = [...text.replace(/\*\*|__|`/g, '')];
  const bold = text.includes('**') ? BOLD_PX : 0;
  return characters.reduce((width, character) => width + (WIDE.test(character) ? WIDE_PX : NARROW_PX), bold);
}

const widthsOf = oncePer((cells: readonly string[]) => cells.map(widthOf));

export function estimateColumnWidths(
  headers: readonly string[],
  rows: readonly (readonly string[])[],
  { min = 72, max = 240, padding = 16 } = {},
): number[] {
  return headers.map((header, column) => {
    const widest = rows.reduce((width, row) => Math.max(width, widthsOf(row)[column] ?? 0), widthOf(header) + BOLD_PX);
    return Math.round(Math.min(Math.max(widest + padding, min), max));
  });
}
