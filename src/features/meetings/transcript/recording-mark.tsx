import { StyleSheet, View } from 'react-native';
import { color, radius, space, Text } from '@/ui';

/** How a recording stands; the dot is there while the site listens. */
export const RecordingMark = ({ text, isLive }: { text: string; isLive: boolean }) => (
  <View style={styles.state}>
    {isLive && <View style={styles.dot} />}
    <Text variant="label" tone="secondary" style={styles.text}>
      {text}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  state: { flexDirection: 'row', alignItems: 'center', flexShrink: 1, gap: space.s },
  dot: { width: 8, height: 8, borderRadius: radius.pill, backgroundColor: color.danger },
  text: { flexShrink: 1 },
});
