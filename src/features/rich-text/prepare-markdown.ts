/** Stand in for code, so that no rule about prose applies to it and every place in the text stays the same. */
const CODE_BLOCK = '\uE000';
const CODE_SPAN = '\uE001';

/** A line that is more than prose: a list item, a heading, a quote or a row of a table. */
const STRUCTURE = String.raw`[ \t]*(?:[-*+]\s|\d+[.)]\s|#{1,6}\s|>|\|)`;
const startsStructure = new RegExp(`^${STRUCTURE}`);
// A span ends at the latest with its paragraph, so that a lone backtick swallows nothing.
const codeSpan = new RegExp(`(?<![\\\\\`])(\`+)(?!\`)(?:(?!\\n[ \\t]*\\n|\\n${STRUCTURE})[^])*?(?<!\`)\\1(?!\`)`, 'g');

/** Begins a block of code, also inside a list item or a quote. */
const fence = /^(?:[ \t>]|[-*+][ \t]|\d+[.)][ \t])*(`{3,}(?=[^`]*$)|~{3,})/;
const listItem = /^ {0,3}(?:[-*+]|\d+[.)])(?:\s|$)/;
const indented = /^(?: {4}| {0,3}\t)/;

/** Tells line by line what belongs to a block of code. */
export function codeBlockReader(): (line: string) => boolean {
  let open: string | null = null;
  let inList = false;
  let afterProse = false;
  return (line) => {
    if (open) {
      const end = /^[ \t>]*(`{3,}|~{3,})[ \t]*$/.exec(line)?.[1];
      if (end?.startsWith(open)) open = null;
      return true;
    }
    open = fence.exec(line)?.[1] ?? null;
    if (open) return true;
    if (!line.trim()) {
      afterProse = false;
      return false;
    }
    if (listItem.test(line)) inList = true;
    else if (!afterProse && /^\S/.test(line)) inList = false;
    const isCode = indented.test(line) && !inList && !afterProse;
    afterProse = !isCode;
    return isCode;
  };
}

function withoutCode(text: string): string {
  const isCode = codeBlockReader();
  const hidden = text.split('\n').map((line) => (isCode(line) ? CODE_BLOCK.repeat(line.length) : line));
  return hidden.join('\n').replace(codeSpan, (span) => CODE_SPAN.repeat(span.length));
}

/** Replaces in prose only: code has to be read as it was written. `prose` is the text with its code hidden. */
function replaceInProse(text: string, pattern: RegExp, replace: (match: RegExpExecArray, prose: string) => string) {
  const prose = withoutCode(text);
  let result = '';
  let from = 0;
  for (const match of prose.matchAll(pattern)) {
    result += text.slice(from, match.index) + replace(match, prose);
    from = match.index + match[0].length;
  }
  return result + text.slice(from);
}

/** Turns [1] and [2、3] into links to the citations of those numbers; the text part of a link stays what it is. */
export const linkCitationMarkers = (text: string): string =>
  replaceInProse(text, /\[(\d{1,2}(?:\s*[,、]\s*\d{1,2})*)\](?!\()/g, ([, numbers]) =>
    numbers!.replace(/\D*(\d+)/g, '[$1](#cite-$1)'),
  );

/** Models write line breaks as tags, also into tables, where no line can break. */
export const normalizeModelBreaks = (text: string): string =>
  replaceInProse(text, /<br\s*\/?>/gi, ({ index }, prose) => (lineAt(prose, index).includes('|') ? ' ' : '  \n'));

/** Keeps the line breaks of prose, which Markdown would join; lists, tables and the like are left as they are. */
export const hardenLineBreaks = (text: string): string =>
  replaceInProse(text, /(?<! {2}|\\)\n/g, ({ index }, prose) =>
    isPlain(lineAt(prose, index)) && isPlain(lineAt(prose, index + 1)) ? '  \n' : '\n',
  );

const isPlain = (line: string): boolean =>
  line.trim() !== '' && !startsStructure.test(line) && !line.includes('|') && !line.includes(CODE_BLOCK);

/** The line that holds a place of the text; a line break belongs to the line that it ends. */
function lineAt(text: string, index: number): string {
  const from = index === 0 ? 0 : text.lastIndexOf('\n', index - 1) + 1;
  const to = text.indexOf('\n', index);
  return text.slice(from, to < 0 ? undefined : to);
}

/** Makes of what a model writes the Markdown that it means. */
export function prepareMarkdown(text: string, linking: boolean): string {
  return hardenLineBreaks(normalizeModelBreaks(linking ? linkCitationMarkers(text) : text));
}
