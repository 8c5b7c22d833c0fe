import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { errorMessage } from '@/core/http/client';
import { isMissing } from '@/core/http/failures';
import { t } from '@/i18n/locale';
import { Empty, Loading, space } from '@/ui';

export type PanelStateProps<Item> = {
  query: { data: Item | undefined; error: unknown; refetch: () => unknown };
  /** Said when the object is gone, or hidden from the person. */
  missing: string;
  failed: string;
  children: (item: Item) => ReactNode;
};

/** Shows an object as it was last read, for as long as the site doesn't say that it is gone. */
export function PanelState<Item>({ query, missing, failed, children }: PanelStateProps<Item>) {
  const { data, error, refetch } = query;
  if (data !== undefined && !isMissing(error)) return <View style={styles.panel}>{children(data)}</View>;
  return (
    <View style={styles.state}>
      {isMissing(error) ? (
        <Empty title={missing} />
      ) : error ? (
        <Empty
          title={failed}
          body={errorMessage(error, t('加载失败，请稍后重试'))}
          action={{ label: t('重试'), onPress: () => void refetch() }}
        />
      ) : (
        <Loading />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { gap: space.l },
  state: { minHeight: 240 },
});
