import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Citation } from '@/contracts/citations';
import { space, Text } from '@/ui';
import { growingBlocksReader } from './growing-markdown';
import { isShown, lexMarkdown } from './lex-markdown';
import { Blocks, HEADING_SPACE } from './render-block';
import type { RenderContext } from './render-inline';

export type MarkdownProps = {
  text: string;
  citations?: readonly Citation[];
  /** The text is still being written. */
  streaming?: boolean;
  /** Stands at the very end. */
  trailing?: ReactNode;
  onCitation?: (citation: Citation) => void;
};

const NONE: readonly Citation[] = [];

/** What an assistant writes. */
export function Markdown({ text, citations = NONE, streaming = false, trailing, onCitation }: MarkdownProps) {
  const [readGrowing] = useState(growingBlocksReader);
  const blocks = streaming ? readGrowing(text) : lexMarkdown(text).filter(isShown);
  const context: RenderContext = { byNumber: new Map(citations.map((one) => [one.n, one])), streaming, onCitation };
  const last = blocks.at(-1)?.type;
  // A line of its own would go with the end of the writing, and what stands above move down.
  const endsInText = last !== undefined && last !== 'table' && last !== 'hr';
  return (
    <View style={[styles.blocks, blocks[0]?.type === 'heading' && styles.headed]}>
      <Blocks tokens={blocks} context={context} trailing={endsInText ? trailing : undefined} />
      {!endsInText && trailing && <Text>{trailing}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  blocks: { gap: space.m },
  headed: { marginTop: -HEADING_SPACE },
});
