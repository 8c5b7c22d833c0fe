import type { MarkedToken, Token } from 'marked';
import type { ReactNode } from 'react';
import { Text as Span, StyleSheet, type TextStyle } from 'react-native';
import type { Citation } from '@/contracts/citations';
import { t } from '@/i18n/locale';
import { color, InlineLink, type } from '@/ui';
import { citationNumber, decodeEntities, splitCitations } from './inline-texts';
import { openLink } from './open-link';

/** What the blocks of a text and the parts of its lines know of the whole. */
export type RenderContext = {
  byNumber: ReadonlyMap<number, Citation>;
  /** The list of citations comes with the end of the text. */
  streaming: boolean;
  onCitation?: (citation: Citation) => void;
  /** A row of a table is one line. */
  inRow?: boolean;
};

export const renderInlines = (tokens: readonly Token[], context: RenderContext): ReactNode =>
  tokens.map((token, index) => renderInline(token as MarkedToken, index, context));

/** Draws a part of a line. Nested texts take the size and colour of the text around them. */
export function renderInline(token: MarkedToken, key: number, context: RenderContext): ReactNode {
  const nested = (style?: TextStyle) => (
    <Span key={key} style={style}>
      {renderInlines('tokens' in token ? (token.tokens ?? []) : [], context)}
    </Span>
  );
  switch (token.type) {
    case 'text':
      return token.tokens ? nested() : renderWords(token.text, context);
    case 'strong':
      return nested(styles.strong);
    case 'em':
      return nested(styles.em);
    case 'del':
      return nested(styles.del);
    case 'codespan':
      return (
        <Span key={key} style={styles.code}>
          {decodeEntities(token.text)}
        </Span>
      );
    case 'br':
      return context.inRow ? ' ' : '\n';
    case 'image':
      return token.text ? t('[图片：{alt}]', { alt: token.text }) : t('[图片]');
    case 'checkbox':
      // Its list item shows it.
      return null;
    case 'link': {
      const number = citationNumber(token.href);
      if (number !== null) return <CitationChip key={key} number={number} {...context} />;
      return (
        <InlineLink key={key} onPress={() => openLink(token.href)} style={styles.link}>
          {renderInlines(token.tokens, context)}
        </InlineLink>
      );
    }
    default:
      if ('tokens' in token && token.tokens) return nested();
      return 'text' in token ? token.text : token.raw;
  }
}

/** Text, and the markers in it that refer to sources. */
function renderWords(text: string, context: RenderContext): ReactNode {
  if (!context.byNumber.size && !context.streaming) return decodeEntities(text);
  return splitCitations(text).map((piece, index) =>
    index % 2
      ? piece
          .split(/\D+/)
          .map((number, place) => <CitationChip key={`${index} ${place}`} number={Number(number)} {...context} />)
      : decodeEntities(piece),
  );
}

/** Refers to a source by its number. */
function CitationChip({ number, byNumber, streaming, onCitation }: RenderContext & { number: number }) {
  const citation = byNumber.get(number);
  if (!citation && !streaming) return `[${number}]`;
  return (
    <>
      {GAP}
      {citation ? (
        <InlineLink
          aria-label={citation.citation}
          onPress={onCitation && (() => onCitation(citation))}
          style={styles.chip}
        >
          {padded(String(number))}
        </InlineLink>
      ) : (
        <Span style={[styles.chip, styles.pending]}>{padded('…')}</Span>
      )}
    </>
  );
}

/** Keeps two chips apart; like the spaces inside them it allows no line break, which could part a chip. */
const GAP = '\u202F';
const padded = (text: string): string => `\u00A0${text}\u00A0`;

const styles = StyleSheet.create({
  strong: { fontWeight: '600' },
  em: { fontStyle: 'italic' },
  del: { textDecorationLine: 'line-through' },
  code: {
    fontFamily: 'monospace',
    fontSize: type.value.fontSize,
    color: color.accentInk,
    backgroundColor: color.bgMuted,
  },
  link: { color: color.brand, textDecorationLine: 'underline' },
  chip: {
    fontSize: type.tab.fontSize,
    fontWeight: '600',
    color: color.brand,
    backgroundColor: color.brandSoft,
  },
  pending: { color: color.textTertiary, backgroundColor: color.bgMuted },
});
