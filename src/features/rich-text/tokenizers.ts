import { Tokenizer, type Tokens } from 'marked';

/** Reads Chinese, which puts no spaces where the rules of Markdown expect them. */
export class ChineseTokenizer extends Tokenizer {
  /** The rules refuse **强调：**这样, where the marks stand between punctuation and a word. */
  override emStrong(source: string, masked: string, before?: string): Tokens.Em | Tokens.Strong | undefined {
    const found = super.emStrong(source, masked, before);
    if (found || !source.startsWith('**')) return found;
    // The mask hides what stands in code and links.
    const length = /^\*\*[^\s*](?:[^*]*[^\s*])?\*\*(?!\*)/.exec(masked.slice(-source.length))?.[0].length;
    return length ? this.strong(source.slice(0, length), source.slice(2, length - 2)) : undefined;
  }

  /** A bare address ends where the sentence around it goes on. */
  override url(source: string): Tokens.Link | undefined {
    const end = source.search(/[\u3000-\u303F\uFF01-\uFF65“”‘’…]/);
    return super.url(end < 0 ? source : source.slice(0, end));
  }

  protected strong(raw: string, text: string): Tokens.Strong {
    return { type: 'strong', raw, text, tokens: this.lexer.inlineTokens(text) };
  }
}

/** Reads the end of a text that is still being written: what has begun shows at once, without its bare marks. */
export class GrowingTokenizer extends ChineseTokenizer {
  override emStrong(source: string, masked: string, before?: string): Tokens.Em | Tokens.Strong | undefined {
    const text = /^\*\*((?:[^\s*][^*]*)?)\*?$/.exec(source)?.[1];
    return text === undefined ? super.emStrong(source, masked, before) : this.strong(source, text);
  }

  override codespan(source: string): Tokens.Codespan | undefined {
    const text = /^`([^`]+)$/.exec(source)?.[1];
    return text === undefined ? super.codespan(source) : { type: 'codespan', raw: source, text };
  }

  override link(source: string): Tokens.Link | Tokens.Image | undefined {
    const text = /^\[([^\]]+)\]\([^)]*$/.exec(source)?.[1];
    if (text === undefined) return super.link(source);
    return { type: 'link', raw: source, href: '', text, tokens: this.lexer.inlineTokens(text) };
  }

  /** The second row announces the columns, but the first one already shows them. */
  override table(source: string): Tokens.Table | undefined {
    const header = /^(\|.*[^\s|].*)(?:\n[-:| ]*)?$/.exec(source)?.[1];
    if (!header) return super.table(source);
    const columns = header.replace(/^\||\|\s*$/g, '').split('|').length;
    const table = super.table(`${header}\n${'|-'.repeat(columns)}|`);
    return table && { ...table, raw: source };
  }
}
