import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { errorMessage } from '@/core/http/client';
import { isMissing } from '@/core/http/failures';
import { t } from '@/i18n/locale';
import { ErrorState, Loading, Sheet, space, Text } from '@/ui';
import { useKnowledgeItem } from './knowledge.data';
import type { KnowledgeSource } from './run-texts';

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
  const { data, error, refetch } = useKnowledgeItem(source.itemId, open);
  return (
    <Sheet visible={open} onClose={onClose} title={(!isMissing(error) && data?.title) || source.title} maxHeight="85%">
      <View style={styles.body}>
        {isMissing(error) ? (
          <ErrorState message={t('你没有查看该资料的权限')} />
        ) : data ? (
          <Text selectable>{data.content ?? ''}</Text>
        ) : !error ? (
          <Loading />
        ) : (
          <ErrorState message={errorMessage(error, t('无法打开来源'))} onRetry={() => void refetch()} />
        )}
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  body: { minHeight: 160, paddingHorizontal: space.gutter, paddingBottom: space.xl },
});
