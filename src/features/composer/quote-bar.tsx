import Ionicons from '@expo/vector-icons/Ionicons';
import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { StyleSheet, View } from 'react-native';
import type { MessageQuote } from '@/contracts/conversations';
import { t, tText } from '@/i18n/locale';
import { color, IconButton, inOneLine, radius, space, Text } from '@/ui';

/** What the next message answers to. */
export function QuoteBar({ quote, onRemove }: { quote: MessageQuote; onRemove: () => void }) {
  const { status, excerpt, title } = quote;
  return (
    <View style={styles.bar}>
      <MaterialCommunityIcons name="format-quote-close" size={18} color={color.accentInk} />
      <View style={styles.texts}>
        <Text variant="label" tone="accent" numberOfLines={1}>
          {inOneLine(t('引用'), status)}
        </Text>
        <Text variant="value" tone="secondary" numberOfLines={1}>
          {excerpt || tText(title)}
        </Text>
      </View>
      <IconButton
        label={t('取消引用')}
        icon={<Ionicons name="close" size={18} color={color.textTertiary} />}
        onPress={onRemove}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    marginTop: space.m,
    marginHorizontal: space.m,
    paddingLeft: space.l,
    borderRadius: radius.card,
    backgroundColor: color.accentSurfaceMuted,
  },
  texts: { flex: 1, paddingVertical: space.s },
});
