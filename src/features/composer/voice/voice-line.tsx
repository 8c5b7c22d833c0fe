import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { t } from '@/i18n/locale';
import { Button, color, IconButton, radius, space, Text } from '@/ui';
import type { DictatedDraft } from './dictated-draft.data';

/** The level comes about ten times a second, which would show as jumps. */
const GLIDING = { transitionProperty: 'transform', transitionDuration: 100 } as const;

/** Says how long the microphone has been open, and shows that it hears something. */
export function VoiceLine({ isFinishing, level, seconds }: Pick<DictatedDraft, 'isFinishing' | 'level' | 'seconds'>) {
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

/** Offers what was said without a line once more. */
export const UnwrittenLine = ({ retry, giveUp }: NonNullable<DictatedDraft['left']>) => (
  <View style={styles.unwritten}>
    <Text variant="label" tone="danger" style={styles.grows}>
      {t('有一段录音还没有转成文字')}
    </Text>
    <Button compact variant="text" label={t('重试')} onPress={retry} />
    <IconButton
      label={t('放弃录音')}
      icon={<Ionicons name="close" size={18} color={color.textTertiary} />}
      onPress={() => void giveUp()}
    />
  </View>
);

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
  unwritten: { flexDirection: 'row', alignItems: 'center', paddingLeft: space.xl },
  grows: { flex: 1 },
});
