import { StyleSheet, type ViewProps } from 'react-native';
import Animated, { FadeInUp, FadeOutUp } from 'react-native-reanimated';
import { color, radius, shadow } from './tokens';

/** A card that comes down over the screens to tell of something. */
export function NoticeCard({ style, ...rest }: ViewProps) {
  return (
    <Animated.View
      aria-live="polite"
      entering={FadeInUp.duration(220)}
      exiting={FadeOutUp.duration(160)}
      {...rest}
      style={[styles.card, style]}
    />
  );
}

const styles = StyleSheet.create({
  card: {
    borderRadius: radius.card,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: color.cardBorder,
    backgroundColor: color.surface,
    ...shadow.menu,
  },
});
