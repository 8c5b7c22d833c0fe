import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useListGap } from '@/core/busy/pill-room';
import { t } from '@/i18n/locale';
import { Button, color, space, Text } from '@/ui';
import { chunkText } from '../chunk-text';
import { MarkdownDocument } from '../document/markdown-document';
import { isMarkdownName } from '../file-rules';
import { KEEPS_PLACE } from '../reading-place';

type TextPreviewProps = { name: string; content: string };

/** A text. One in Markdown can be read as it is meant, and as it was written. */
export function TextPreview({ name, content }: TextPreviewProps) {
  const [isRaw, setIsRaw] = useState(false);
  if (!isMarkdownName(name)) return <PlainText content={content} />;
  return (
    <View style={styles.page}>
      <View style={styles.toolbar}>
        <Button
          compact
          variant="secondary"
          label={t(isRaw ? '渲染视图' : '查看原文')}
          onPress={() => setIsRaw(!isRaw)}
        />
      </View>
      {isRaw ? <PlainText content={content} /> : <MarkdownDocument text={content} />}
    </View>
  );
}

function PlainText({ content }: { content: string }) {
  return (
    <FlatList
      {...KEEPS_PLACE}
      data={chunkText(content)}
      keyExtractor={(_, index) => String(index)}
      contentContainerStyle={[styles.text, { paddingBottom: useListGap() }]}
      renderItem={({ item }) => (
        <Text selectable variant="value" style={styles.code}>
          {item}
        </Text>
      )}
      style={styles.paper}
    />
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: color.surface },
  paper: { backgroundColor: color.surface },
  toolbar: { alignItems: 'flex-end', paddingHorizontal: space.gutter, paddingTop: space.m },
  text: { padding: space.gutter },
  code: { fontFamily: 'monospace' },
});
