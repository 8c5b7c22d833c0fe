import { MOST_LEVELS } from '@/features/rich-text/limits';
import { chunkText } from '../chunk-text';

export type ListItem = {
  /** How deep it is indented, from 0. */
  depth: number;
  /** What stands before it: a bullet, or its number as written. */
  marker: string;
  ordered: boolean;
  /** Null where there is nothing to tick. */
  checked: boolean | null;
  text: string;
};

export type Align = 'left' | 'center' | 'right';

/** A part of a document. Its texts hold their marks, which `parseInline` reads once the block is drawn. */
export type DocumentBlock = {
  /** What it stands in, from the outermost on. Blocks of one quote have the same object here. */
  quotes: readonly Whole[];
} & (
  | { type: 'heading'; level: number; text: string }
  | { type: 'paragraph'; text: string }
  | { type: 'rule' }
  // These come in several blocks when they are long, so that not all of them has to be drawn.
  | { type: 'list'; whole: Whole; items: ListItem[] }
  | { type: 'code'; whole: Whole; text: string }
  /** The first row is the header, unless the table began above. */
  | { type: 'table'; whole: Whole; align: Align[]; rows: string[][] }
);

/** Stands for something that several blocks are a part of. */
export type Whole = object;

export const wholeOf = (block: DocumentBlock | undefined): Whole | undefined =>
  block && 'whole' in block ? block.whole : undefined;

const DEEPEST_ITEM = 5;
/** Wider tables show as text. */
const MOST_COLUMNS = 100;
/** What holds more goes on in the next block. */
const MOST_ITEMS = 20;
const MOST_CELLS = 80;
const MOST_CHARACTERS = 4000;

const FENCE = /^\s{0,3}(`{3,}|~{3,})/;
const HEADING = /^\s{0,3}(#{1,6})\s/;
const RULE = /^\s{0,3}([-*_])(?:\s*\1){2,}\s*$/;
const QUOTE = /^\s{0,3}>\s?/;
const ITEM = /^(\s*)([-*+]|\d{1,9}[.)])\s+/;
const TASK = /^\[([ xX])\]\s+/;
const CJK = /[\u2e80-\u9fff\uf900-\ufaff\uff00-\uffef]/;

const isBlank = (line: string | undefined): boolean => !line?.trim();

type LineAt = (at: number) => string | undefined;

/** So many characters are cut into lines at a time. */
const PIECE = 20_000;

/** Gives the lines of a text by their numbers, and cuts no more of it than that takes. */
function linesOf(text: string): LineAt {
  const lines: string[] = [];
  let from = 0;
  return (at) => {
    while (at >= lines.length && from <= text.length) {
      const end = text.indexOf('\n', from + PIECE);
      const piece = text.slice(from, end < 0 ? undefined : end).replace(/\r\n/g, '\n');
      const whole = end >= 0 && piece.endsWith('\r') ? piece.slice(0, -1) : piece;
      const cut = whole.replaceAll('\r', '\n').replaceAll('\t', '    ').split('\n');
      for (const line of cut) lines.push(...chunkText(line, MOST_CHARACTERS));
      from = end < 0 ? text.length + 1 : end + 1;
    }
    return lines[at];
  };
}

/** The lines of a quote that begins at some line, without their marks. */
function quotedLinesOf(lineAt: LineAt, start: number): LineAt {
  const lines: string[] = [];
  return (at) => {
    while (at >= lines.length) {
      const line = lineAt(start + lines.length);
      if (isBlank(line)) return undefined;
      lines.push(line!.replace(QUOTE, ''));
    }
    return lines[at];
  };
}

/** Reads a Markdown document block by block, so that its beginning shows before all of it is read. */
export const parseMarkdown = (text: string): Generator<DocumentBlock, void> => parseLines(linesOf(text), []);

function* parseLines(lineAt: LineAt, quotes: readonly Whole[]): Generator<DocumentBlock, void> {
  let at = 0;
  /** The lines from here on for as long as they belong together and aren't too long. */
  const takeWhile = (belongs: (line: string, next: string | undefined) => boolean, most = Infinity): string[] => {
    const taken: string[] = [];
    let length = 0;
    for (let line = lineAt(at); line !== undefined && belongs(line, lineAt(at + 1)); line = lineAt(++at)) {
      if (taken.length === most || length >= MOST_CHARACTERS) break;
      taken.push(line);
      length += line.length;
    }
    return taken;
  };
  const isText = (line: string, next: string | undefined) => !isBlank(line) && !startsBlock(line, next);

  function* readCode(fence: string): Generator<DocumentBlock, void> {
    const whole = {};
    const isCode = (line: string) => !line.trim().startsWith(fence);
    at++;
    do yield { type: 'code', quotes, whole, text: takeWhile(isCode).join('\n') };
    while (isCode(lineAt(at) ?? fence));
    at++;
  }
  function* readTable(head: string, delimiters: string): Generator<DocumentBlock, void> {
    const whole = {};
    const header = splitRow(head);
    const align = splitRow(delimiters).map(alignOf);
    const readRows = () =>
      takeWhile((line) => line.includes('|'), Math.ceil(MOST_CELLS / header.length)).map((line) => {
        const cells = splitRow(line);
        return header.map((_, column) => cells[column] ?? '');
      });
    at += 2;
    yield { type: 'table', quotes, whole, align, rows: [header, ...readRows()] };
    for (let rows = readRows(); rows.length; rows = readRows()) yield { type: 'table', quotes, whole, align, rows };
  }
  function* readList(): Generator<DocumentBlock, void> {
    const whole = {};
    let items: ListItem[] = [];
    const indents: number[] = [];
    for (let line = lineAt(at); line !== undefined; line = lineAt(at)) {
      const [start, indent = '', mark = ''] = ITEM.exec(line) ?? [];
      if (start === undefined) {
        // One blank line may part two items.
        if (!isBlank(line) || !ITEM.test(lineAt(at + 1) ?? '')) break;
        at++;
        continue;
      }
      while (indents.length && indent.length < indents.at(-1)!) indents.pop();
      if (!indents.length || indent.length > indents.at(-1)!) indents.push(indent.length);
      at++;
      const first = line.slice(start.length);
      const [box, tick] = TASK.exec(first) ?? [''];
      const ordered = /\d/.test(mark);
      items.push({
        depth: Math.min(indents.length - 1, DEEPEST_ITEM),
        marker: ordered ? mark.replace(')', '.') : '•',
        ordered,
        checked: tick === undefined ? null : tick !== ' ',
        text: joinLines([first.slice(box.length), ...takeWhile(isText)]),
      });
      if (items.length < MOST_ITEMS) continue;
      yield { type: 'list', quotes, whole, items };
      items = [];
    }
    if (items.length) yield { type: 'list', quotes, whole, items };
  }

  for (let line = lineAt(at); line !== undefined; line = lineAt(at)) {
    const next = lineAt(at + 1);
    const fence = FENCE.exec(line)?.[1];
    const level = HEADING.exec(line)?.[1]?.length;
    if (isBlank(line)) at++;
    else if (fence) yield* readCode(fence);
    else if (level) {
      at++;
      yield { type: 'heading', quotes, level, text: headingText(line) };
    } else if (RULE.test(line)) {
      at++;
      yield { type: 'rule', quotes };
    } else if (QUOTE.test(line) && quotes.length < MOST_LEVELS) {
      yield* parseLines(quotedLinesOf(lineAt, at), [...quotes, {}]);
      while (!isBlank(lineAt(at))) at++;
    } else if (startsTable(line, next)) yield* readTable(line, next!);
    else if (ITEM.test(line)) yield* readList();
    else {
      const first = at;
      yield {
        type: 'paragraph',
        quotes,
        text: joinLines(takeWhile((one, after) => at === first || isText(one, after))),
      };
    }
  }
}

const startsBlock = (line: string, next: string | undefined): boolean =>
  [FENCE, HEADING, RULE, QUOTE, ITEM].some((form) => form.test(line)) || startsTable(line, next);

function startsTable(line: string, next: string | undefined): boolean {
  if (!line.includes('|') || !next?.includes('-')) return false;
  const delimiters = splitRow(next);
  if (delimiters.length > MOST_COLUMNS) return false;
  return delimiters.every((cell) => /^:?-+:?$/.test(cell)) && splitRow(line).length === delimiters.length;
}

const alignOf = (delimiter: string): Align => {
  if (!delimiter.endsWith(':')) return 'left';
  return delimiter.startsWith(':') ? 'center' : 'right';
};

/** The cells of a table's line; a "|" behind a backslash belongs to its cell. */
function splitRow(line: string): string[] {
  const row = line.trim().replace(/^\|/, '');
  const cells = (row.endsWith('|') && !row.endsWith('\\|') ? row.slice(0, -1) : row).split(/(?<!\\)\|/);
  return cells.map((cell) => cell.replaceAll('\\|', '|').trim());
}

/** Without the "#" on both sides. Patterns that look for the end take for ever where there are many blanks. */
function headingText(line: string): string {
  const text = line.trim().replace(/^#+/, '').trim();
  let end = text.length;
  while (text[end - 1] === '#') end--;
  return text.slice(0, end).trimEnd();
}

/** Chinese lines are joined without a blank. Two spaces or a backslash at its end keep a line from being joined. */
function joinLines(lines: string[]): string {
  let text = '';
  // Read from the text, which grows by pieces, it would have to be put together for each line.
  let last = '\n';
  for (const line of lines) {
    const breaks = line.endsWith('  ') || line.endsWith('\\');
    const piece = (line.endsWith('\\') ? line.slice(0, -1) : line).trim();
    const joinsDirectly = last === '\n' || (CJK.test(last) && CJK.test(piece[0] ?? ''));
    text += `${joinsDirectly ? '' : ' '}${piece}${breaks ? '\n' : ''}`;
    last = breaks ? '\n' : (piece.at(-1) ?? last);
  }
  return text.endsWith('\n') ? text.slice(0, -1) : text;
}
