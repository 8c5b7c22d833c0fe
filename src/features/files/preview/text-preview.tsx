import { FlatList, StyleSheet } from 'react-native';
import { space, Text } from '@/ui';
import { chunkText } from '../file-rules';

/** A text as it was written. */
export function PlainText({ content }: { content: string }) {
  return (
    <FlatList
      data={chunkText(content)}
      keyExtractor={(_, index) => String(index)}
      contentContainerStyle={styles.page}
      renderItem={({ item }) => (
        <Text selectable variant="value" style={styles.text}>
          {item}
        </Text>
      )}
    />
  );
}

export function TextPreview({ content }: { name: string; content: string }) {
  return <PlainText content={content} />;
}

const styles = StyleSheet.create({
  page: { padding: space.gutter },
  text: { fontFamily: 'monospace' },
});
