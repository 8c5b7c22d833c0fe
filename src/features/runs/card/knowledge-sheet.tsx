import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { LoadState, shownOf } from '@/core/query/load-state';
import { chunkText } from '@/features/files/chunk-text';
import { KEEPS_PLACE } from '@/features/files/reading-place';
import { t } from '@/i18n/locale';
import { PanelSheet, space, Text } from '@/ui';
import type { KnowledgeSource } from '../run-texts';
import { useKnowledgeItem } from './knowledge.data';

type KnowledgeSheetProps = { item: KnowledgeSource | null; onClose: () => void };

/** Shows the document that a step rests on. */
export function KnowledgeSheet({ item, onClose }: KnowledgeSheetProps) {
  // The sheet keeps its contents while it slides away.
  const [last, setLast] = useState(item);
  if (item && item !== last) setLast(item);
  return last && <Document source={last} open={item !== null} onClose={onClose} />;
}

type DocumentProps = { source: KnowledgeSource; open: boolean; onClose: () => void };

function Document({ source, open, onClose }: DocumentProps) {
  const query = useKnowledgeItem(source.itemId, open);
  const shown = shownOf(query);
  return (
    <PanelSheet visible={open} onClose={onClose} title={shown?.title || source.title} maxHeight="85%">
      {shown ? (
        <FlatList
          {...KEEPS_PLACE}
          data={chunkText(shown.content ?? '')}
          keyExtractor={(_, index) => String(index)}
          renderItem={({ item }) => <Text selectable>{item}</Text>}
          bounces={false}
          overScrollMode="never"
          contentContainerStyle={styles.body}
        />
      ) : (
        <View style={styles.body}>
          <LoadState query={query} missing={t('你没有查看该资料的权限')} failed={t('无法打开来源')} />
        </View>
      )}
    </PanelSheet>
  );
}

const styles = StyleSheet.create({
  body: { minHeight: 160, paddingHorizontal: space.gutter, paddingBottom: space.xl },
});
