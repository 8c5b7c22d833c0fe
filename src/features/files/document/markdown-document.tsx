import { memo, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { color, radius, SidewaysScroller, space, Text, type TextVariant } from '@/ui';
import { type DocumentBlock, type ListItem, parseMarkdown } from './blocks';
import { Spans } from './spans-view';

/** Fills the first screen; what follows is read while one scrolls. */
const BATCH = 40;

/** Whatever has been read stays, however often one asks for more before the next drawing. */
function openDocument(text: string) {
  const rest = parseMarkdown(text);
  const known: DocumentBlock[] = [];
  const readOn = (): DocumentBlock[] => {
    for (let count = 0; count < BATCH; count++) {
      const next = rest.next();
      if (next.done) break;
      known.push(next.value);
    }
    return [...known];
  };
  return { text, readOn };
}

/** A Markdown document as a page of its own. */
export function MarkdownDocument({ text }: { text: string }) {
  const [document, setDocument] = useState(() => openDocument(text));
  const [blocks, setBlocks] = useState(document.readOn);
  if (document.text !== text) {
    const next = openDocument(text);
    setDocument(next);
    setBlocks(next.readOn());
  }
  return (
    <FlatList
      data={blocks}
      keyExtractor={(_, index) => String(index)}
      renderItem={({ item }) => <BlockView block={item} />}
      initialNumToRender={20}
      windowSize={11}
      onEndReachedThreshold={5}
      onEndReached={() => setBlocks(document.readOn())}
      contentContainerStyle={styles.page}
    />
  );
}

const HEADINGS: TextVariant[] = ['dialogTitle', 'navTitle', 'listTitle'];

type BlockViewProps = {
  block: DocumentBlock;
  /** How many quotes it stands in. */
  depth?: number;
};

const BlockView = memo(function BlockView({ block, depth = 0 }: BlockViewProps) {
  switch (block.type) {
    case 'heading':
      return (
        <Text selectable role="heading" variant={HEADINGS[block.level - 1] ?? 'bodyStrong'} style={styles.heading}>
          <Spans text={block.text} />
        </Text>
      );
    case 'paragraph':
      return (
        <Text selectable>
          <Spans text={block.text} />
        </Text>
      );
    case 'list':
      return (
        <View style={[styles.list, block.continues && styles.continued]}>
          {block.items.map((item, index) => (
            <Item key={index} item={item} />
          ))}
        </View>
      );
    case 'quote':
      return (
        <View style={styles.quote}>
          {[...parseMarkdown(block.text, depth + 1)].map((inner, index) => (
            <BlockView key={index} block={inner} depth={depth + 1} />
          ))}
        </View>
      );
    case 'code':
      return (
        <SidewaysScroller style={styles.code}>
          <Text selectable variant="value" style={styles.codeText}>
            {block.text}
          </Text>
        </SidewaysScroller>
      );
    case 'rule':
      return <View style={styles.rule} />;
    case 'table':
      return <Table table={block} />;
  }
});

function Item({ item: { depth, marker, ordered, checked, text } }: { item: ListItem }) {
  return (
    <View style={[styles.item, { marginLeft: depth * space.xl }]}>
      <Text tone={ordered ? 'secondary' : 'brand'} style={styles.marker}>
        {checked === null ? marker : checked ? '☑' : '☐'}
      </Text>
      <Text selectable style={styles.fill}>
        <Spans text={text} />
      </Text>
    </View>
  );
}

function Table({ table: { header, align, rows } }: { table: Extract<DocumentBlock, { type: 'table' }> }) {
  return (
    <SidewaysScroller>
      <View style={styles.table}>
        {[header, ...rows].map((cells, row) => (
          <View key={row} style={[styles.row, row === 0 && styles.header]}>
            {cells.map((cell, column) => (
              <View key={column} style={styles.cell}>
                <Text
                  selectable={row > 0}
                  variant="value"
                  style={[{ textAlign: align[column] }, row === 0 && styles.headerText]}
                >
                  <Spans text={cell} />
                </Text>
              </View>
            ))}
          </View>
        ))}
      </View>
    </SidewaysScroller>
  );
}

const LINE = { borderColor: color.border };

const styles = StyleSheet.create({
  page: { gap: space.l, paddingHorizontal: space.gutter, paddingTop: space.xl, paddingBottom: space.xxxl },
  fill: { flex: 1 },
  heading: { paddingTop: space.s },
  list: { gap: space.s },
  // Between two of its items a list leaves less room than between blocks.
  continued: { marginTop: space.s - space.l },
  item: { flexDirection: 'row', gap: space.m },
  marker: { minWidth: 16 },
  quote: { gap: space.l, paddingLeft: space.l, borderLeftWidth: 3, borderLeftColor: color.accentBorder },
  code: { borderRadius: radius.control, backgroundColor: color.bgMuted },
  codeText: { padding: space.l, fontFamily: 'monospace' },
  rule: { height: StyleSheet.hairlineWidth, marginVertical: space.s, backgroundColor: color.border },
  table: { ...LINE, borderWidth: StyleSheet.hairlineWidth, borderRadius: radius.control, overflow: 'hidden' },
  row: { ...LINE, flexDirection: 'row', borderBottomWidth: StyleSheet.hairlineWidth },
  header: { backgroundColor: color.accentSurfaceMuted },
  headerText: { fontWeight: '600' },
  cell: {
    ...LINE,
    width: 140,
    paddingHorizontal: space.m,
    paddingVertical: space.s,
    borderRightWidth: StyleSheet.hairlineWidth,
  },
});
