import { Lexer, type MarkedToken, type Token, type Tokens } from 'marked';
import { ReplyTokenizer } from './reply-tokenizer';

/** The blocks of a text. What can't be read shows as it is. */
export function lexMarkdown(source: string): MarkedToken[] {
  try {
    return Lexer.lex(source, { gfm: true, tokenizer: new ReplyTokenizer() }) as MarkedToken[];
  } catch {
    const text: Tokens.Text = { type: 'text', raw: source, text: source };
    return [{ type: 'paragraph', raw: source, text: source, tokens: [text] }];
  }
}

export const isShown = ({ type }: Token): boolean => type !== 'space' && type !== 'def';
