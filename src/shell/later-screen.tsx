import { StyleSheet } from 'react-native';
import { t } from '@/i18n/locale';
import { IconBadge, Screen, space, Text } from '@/ui';

/** Stands in for a screen that is still to be built; `title` names it in Simplified Chinese. */
export function LaterScreen({ title }: { title: string }) {
  return (
    <Screen edges={['top', 'bottom']} style={styles.page}>
      <IconBadge name="construct-outline" size={64} iconSize={28} />
      <Text variant="listTitle" tone="secondary">
        {t('{title}开发中', { title: t(title) })}
      </Text>
    </Screen>
  );
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', justifyContent: 'center', gap: space.l },
});
