import { StyleSheet, View } from 'react-native';
import { color, radius, space, Text } from '@/ui';

/** A warning inside a form, read out when it shows or changes. */
export function Notice({ title, body }: { title: string; body?: string | null }) {
  return (
    <View aria-live="polite" style={styles.notice}>
      <Text variant="bodyStrong" tone="warning">
        {title}
      </Text>
      {body ? (
        <Text variant="label" tone="secondary" numberOfLines={4}>
          {body}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  notice: { gap: space.xxs, padding: space.l, borderRadius: radius.control, backgroundColor: color.warningBg },
});
