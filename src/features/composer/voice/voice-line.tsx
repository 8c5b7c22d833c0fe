import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { t } from '@/i18n/locale';
import { color, radius, space, Text } from '@/ui';
import type { DictatedDraft } from './dictated-draft.data';

/** The level comes about ten times a second, which would show as jumps. */
const GLIDING = { transitionProperty: 'transform', transitionDuration: 100 } as const;

/** Says how long the microphone has been open, and shows that it hears something. */
export function VoiceLine({ isFinishing, level, seconds }: Omit<DictatedDraft, 'isActive' | 'toggle'>) {
  const recording = `${t('录音中 {n}s', { n: seconds })} · ${t('停顿后自动结束')}`;
  return (
    <View style={styles.line}>
      <Animated.View style={[styles.meter, GLIDING, { transform: [{ scaleX: 0.3 + 0.7 * Math.min(1, level) }] }]} />
      <Text
        variant="label"
        tone="danger"
        numberOfLines={1}
        // A screen reader that told every second would speak into the microphone.
        aria-live={isFinishing ? 'polite' : 'off'}
        style={styles.text}
      >
        {isFinishing ? t('识别中…') : recording}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: space.m, paddingHorizontal: space.xl, paddingBottom: 2 },
  meter: {
    width: 28,
    height: 4,
    borderRadius: radius.pill,
    backgroundColor: color.danger,
    transformOrigin: 'left',
  },
  text: { flexShrink: 1 },
});
