import { Lexer, type Token } from 'marked';
import { codeBlockReader, prepareMarkdown } from './prepare-markdown';
import { ChineseTokenizer, GrowingTokenizer } from './tokenizers';

/** The blocks of a text. What can't be read shows as it is. */
export function lexMarkdown(source: string, tokenizer = new ChineseTokenizer()): Token[] {
  try {
    return Lexer.lex(source, { gfm: true, breaks: false, tokenizer });
  } catch {
    const text = { type: 'text', raw: source, text: source };
    return [{ ...text, type: 'paragraph', tokens: [text] }];
  }
}

export const isShown = ({ type }: Token): boolean => type !== 'space' && type !== 'def';

export const blocksOf = (text: string, linking: boolean, tokenizer?: ChineseTokenizer): Token[] =>
  lexMarkdown(prepareMarkdown(text, linking), tokenizer).filter(isShown);

const listItem = /^\s*(?:[-*+]|\d+[.)])(?:\s|$)/;
/** Goes on with a list above the blank line, or may turn out to. */
const continuesList = /^(?:\s|\d+$|[-*+](?:\s|$)|\d+[.)](?:\s|$))/;

/** Where the last block begins that more text can still change; everything before it is finished. */
function startOfLastBlock(text: string): number {
  const isCode = codeBlockReader();
  let start = 0;
  let at = 0;
  let afterBlank = false;
  let hasList = false;
  for (const line of text.split('\n')) {
    const begins: boolean = !isCode(line) && afterBlank && line !== '' && !(hasList && continuesList.test(line));
    if (begins) start = at;
    hasList = (hasList && !begins) || listItem.test(line);
    afterBlank = !line.trim();
    at += line.length + 1;
  }
  return start;
}

/**
 * Reads a text that grows at its end. Finished blocks are read once and stay the same objects, so that a long reply
 * costs no more at its end than at its start.
 */
export function growingBlocksReader(): (text: string) => Token[] {
  let finished = '';
  let blocks: Token[] = [];
  return (text) => {
    if (text.slice(0, finished.length) !== finished) [finished, blocks] = ['', []];
    const rest = text.slice(finished.length);
    const start = startOfLastBlock(rest);
    if (start) {
      blocks = [...blocks, ...blocksOf(rest.slice(0, start), true)];
      finished = text.slice(0, finished.length + start);
    }
    return [...blocks, ...blocksOf(rest.slice(start), true, new GrowingTokenizer())];
  };
}
