import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { color, space, Text } from '@/ui';
import { MessageBody } from './message-body';
import type { MessageProps } from './message-parts';

export type MessageRowProps = MessageProps & {
  /** The time, where it is worth telling. */
  divider: string | null;
  unreadMarker: boolean;
  highlighted: boolean;
};

/** One message in the list. While a reply streams, only its own row has new properties and is drawn again. */
export const MessageRow = memo(function MessageRow(props: MessageRowProps) {
  const { divider, unreadMarker, highlighted, ...body } = props;
  return (
    <View style={[styles.row, highlighted && styles.highlighted]}>
      {unreadMarker && <UnreadMarker />}
      {divider && (
        <Text variant="label" tone="tertiary" style={styles.divider}>
          {divider}
        </Text>
      )}
      <MessageBody {...body} />
    </View>
  );
});

function UnreadMarker() {
  return (
    <View style={styles.marker}>
      <View style={styles.rule} />
      <Text variant="label" tone="brand">
        {t('以下为新消息')}
      </Text>
      <View style={styles.rule} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { gap: space.m, paddingHorizontal: space.gutter, paddingVertical: space.m },
  highlighted: { backgroundColor: color.brandSoft },
  divider: { textAlign: 'center' },
  marker: { flexDirection: 'row', alignItems: 'center', gap: space.l },
  rule: { flex: 1, height: StyleSheet.hairlineWidth, backgroundColor: color.borderStrong },
});
