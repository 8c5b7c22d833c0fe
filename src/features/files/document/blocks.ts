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
export type DocumentBlock =
  | { type: 'heading'; level: number; text: string }
  | { type: 'paragraph'; text: string }
  /** A long list comes in several blocks, so that not all of it has to be drawn; all but the first continue one. */
  | { type: 'list'; items: ListItem[]; continues: boolean }
  /** Read again with `parseMarkdown`, one level deeper. */
  | { type: 'quote'; text: string }
  | { type: 'code'; text: string }
  | { type: 'rule' }
  | { type: 'table'; header: string[]; align: Align[]; rows: string[][] };

/** Deeper quotes show as text. */
const MOST_QUOTES = 32;
const DEEPEST_ITEM = 5;
const MOST_ITEMS = 40;

const FENCE = /^\s{0,3}(`{3,}|~{3,})/;
const HEADING = /^\s{0,3}(#{1,6})\s/;
const RULE = /^\s{0,3}([-*_])(?:\s*\1){2,}\s*$/;
const QUOTE = /^\s{0,3}>\s?/;
const ITEM = /^(\s*)([-*+]|\d{1,9}[.)])\s+/;
const TASK = /^\[([ xX])\]\s+/;
const CJK = /[\u2e80-\u9fff\uf900-\ufaff\uff00-\uffef]/;

const isBlank = (line: string | undefined): boolean => !line?.trim();

/** So many characters are cut into lines at a time. */
const PIECE = 20_000;

/** Gives the lines of a text by their numbers, and cuts no more of it than that takes. */
function linesOf(text: string): (at: number) => string | undefined {
  const lines: string[] = [];
  let from = 0;
  return (at) => {
    while (at >= lines.length && from <= text.length) {
      const end = text.indexOf('\n', from + PIECE);
      const piece = text.slice(from, end < 0 ? undefined : end).replace(/\r\n/g, '\n');
      const whole = end >= 0 && piece.endsWith('\r') ? piece.slice(0, -1) : piece;
      lines.push(...whole.replaceAll('\r', '\n').replaceAll('\t', '    ').split('\n'));
      from = end < 0 ? text.length + 1 : end + 1;
    }
    return lines[at];
  };
}

/** Reads a Markdown document block by block, so that its beginning shows before all of it is read. */
export function* parseMarkdown(text: string, depth = 0): Generator<DocumentBlock, void> {
  const lineAt = linesOf(text);
  let at = 0;
  /** The lines from here on for as long as they belong together. */
  const takeWhile = (belongs: (line: string, next: string | undefined) => boolean): string[] => {
    const taken: string[] = [];
    for (let line = lineAt(at); line !== undefined && belongs(line, lineAt(at + 1)); line = lineAt(++at))
      taken.push(line);
    return taken;
  };
  const isText = (line: string, next: string | undefined) => !isBlank(line) && !startsBlock(line, next);

  const readCode = (fence: string): DocumentBlock => {
    at++;
    const code = takeWhile((line) => !line.trim().startsWith(fence));
    at++;
    return { type: 'code', text: code.join('\n') };
  };
  const readTable = (head: string, delimiters: string): DocumentBlock => {
    at += 2;
    const header = splitRow(head);
    const rows = takeWhile((line) => line.includes('|')).map((line) => {
      const cells = splitRow(line);
      return header.map((_, column) => cells[column] ?? '');
    });
    return { type: 'table', header, align: splitRow(delimiters).map(alignOf), rows };
  };
  function* readList(): Generator<DocumentBlock, void> {
    let items: ListItem[] = [];
    let continues = false;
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
      yield { type: 'list', items, continues };
      items = [];
      continues = true;
    }
    if (items.length) yield { type: 'list', items, continues };
  }

  for (let line = lineAt(at); line !== undefined; line = lineAt(at)) {
    const next = lineAt(at + 1);
    const fence = FENCE.exec(line)?.[1];
    const level = HEADING.exec(line)?.[1]?.length;
    if (isBlank(line)) at++;
    else if (fence) yield readCode(fence);
    else if (level) {
      at++;
      yield { type: 'heading', level, text: headingText(line) };
    } else if (RULE.test(line)) {
      at++;
      yield { type: 'rule' };
    } else if (QUOTE.test(line)) {
      const quoted = takeWhile((one) => !isBlank(one)).map((one) => one.replace(QUOTE, ''));
      if (depth < MOST_QUOTES) yield { type: 'quote', text: quoted.join('\n') };
      else yield { type: 'paragraph', text: joinLines(quoted) };
    } else if (startsTable(line, next)) yield readTable(line, next!);
    else if (ITEM.test(line)) yield* readList();
    else {
      at++;
      yield { type: 'paragraph', text: joinLines([line, ...takeWhile(isText)]) };
    }
  }
}

const startsBlock = (line: string, next: string | undefined): boolean =>
  [FENCE, HEADING, RULE, QUOTE, ITEM].some((form) => form.test(line)) || startsTable(line, next);

function startsTable(line: string, next: string | undefined): boolean {
  if (!line.includes('|') || !next?.includes('-')) return false;
  const delimiters = splitRow(next);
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
  for (const line of lines) {
    const breaks = line.endsWith('  ') || line.endsWith('\\');
    const piece = (line.endsWith('\\') ? line.slice(0, -1) : line).trim();
    const joinsDirectly = !text || text.endsWith('\n') || (CJK.test(text.at(-1)!) && CJK.test(piece[0] ?? ''));
    text += `${joinsDirectly ? '' : ' '}${piece}${breaks ? '\n' : ''}`;
  }
  return text.endsWith('\n') ? text.slice(0, -1) : text;
}
