import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { color, Screen, space, Text } from '@/ui';

/** Stands in for a screen that is still to be built; `title` names it in Simplified Chinese. */
export function LaterScreen({ title }: { title: string }) {
  return (
    <Screen edges={['top', 'bottom']} style={styles.page}>
      <View style={styles.badge}>
        <Ionicons name="construct-outline" size={28} color={color.brand} />
      </View>
      <Text variant="listTitle" tone="secondary">
        {t('{title}开发中', { title: t(title) })}
      </Text>
    </Screen>
  );
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', justifyContent: 'center', gap: space.l },
  badge: {
    width: 64,
    height: 64,
    borderRadius: 32,
    backgroundColor: color.brandSoft,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
