import type { Token } from 'marked';

const ENTITIES: Record<string, string> = {
  amp: '&',
  lt: '<',
  gt: '>',
  quot: '"',
  '#39': "'",
  apos: "'",
  nbsp: '\u00A0',
};

export const decodeEntities = (text: string): string =>
  text.replace(/&(amp|lt|gt|quot|#39|apos|nbsp);/g, (_, name: string) => ENTITIES[name]!);

/** Cuts a text at markers such as [1] and [2、3]: every second piece is the numbers of one. */
export const splitCitations = (text: string): string[] => text.split(/\[(\d{1,2}(?:\s*[,、]\s*\d{1,2})*)\](?!\()/);

/** The number of the citation that a link stands for; null for an ordinary link. */
export function citationNumber(href: string | undefined): number | null {
  const digits = /^#cite-(\d{1,2})$/.exec(href ?? '')?.[1];
  return digits === undefined ? null : Number(digits);
}

/** A line as it reads, without its marks. */
export const wordsOf = (token: Token): string =>
  'tokens' in token && token.tokens
    ? token.tokens.map(wordsOf).join('')
    : decodeEntities('text' in token ? token.text : token.raw);
