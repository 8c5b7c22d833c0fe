import { Lexer, type Token, Tokenizer, type Tokens } from 'marked';
import { codeBlockReader, prepareMarkdown } from './prepare-markdown';

/** Reads Markdown as Chinese texts need it, which put no spaces where the rules expect them. */
class ChineseTokenizer extends Tokenizer {
  /** The rules refuse **强调：**这样, where a bold text ends in punctuation. */
  override emStrong(source: string, masked: string, before?: string): Tokens.Em | Tokens.Strong | undefined {
    const found = super.emStrong(source, masked, before);
    if (found || !source.startsWith('**')) return found;
    // The mask hides what stands in code and links.
    const raw = /^\*\*[^\s*](?:[^*]*[^\s*])?\*\*(?!\*)/.exec(masked.slice(-source.length))?.[0];
    if (!raw) return undefined;
    const text = source.slice(2, raw.length - 2);
    return { type: 'strong', raw: source.slice(0, raw.length), text, tokens: this.lexer.inlineTokens(text) };
  }

  /** A bare address ends where the sentence around it goes on. */
  override url(source: string): Tokens.Link | undefined {
    const end = source.search(/[\u3000-\u303F\uFF01-\uFF65“”‘’…]/);
    return super.url(end < 0 ? source : source.slice(0, end));
  }
}

/** The blocks of a text. What can't be read shows as it is. */
export function lexMarkdown(source: string): Token[] {
  try {
    return Lexer.lex(source, { gfm: true, breaks: false, tokenizer: new ChineseTokenizer() });
  } catch {
    const text = { type: 'text', raw: source, text: source };
    return [{ ...text, type: 'paragraph', tokens: [text] }];
  }
}

export const isShown = ({ type }: Token): boolean => type !== 'space' && type !== 'def';

export const blocksOf = (text: string, linking: boolean): Token[] =>
  lexMarkdown(prepareMarkdown(text, linking)).filter(isShown);

/** May go on with a list that stands before the blank line. */
const mayBelongToList = /^(?:\s|[-*+](?:\s|$)|\d+(?:$|[.)](?:\s|$)))/;

/** Where the last block begins that more text can still change; everything before it is finished. */
function startOfLastBlock(text: string): number {
  const isCode = codeBlockReader();
  let start = 0;
  let at = 0;
  let afterBlank = false;
  for (const line of text.split('\n')) {
    if (!isCode(line) && afterBlank && line && !mayBelongToList.test(line)) start = at;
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
    if (!text.startsWith(finished)) [finished, blocks] = ['', []];
    const rest = text.slice(finished.length);
    const start = startOfLastBlock(rest);
    if (start) {
      blocks = [...blocks, ...blocksOf(rest.slice(0, start), true)];
      finished = text.slice(0, finished.length + start);
    }
    return [...blocks, ...blocksOf(rest.slice(start), true)];
  };
}
