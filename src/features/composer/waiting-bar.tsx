import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { color, HIT, Pressable, radius, space, Text } from '@/ui';
import type { ComposerDraft } from './composer-rules';

type WaitingBarProps = { waiting: readonly ComposerDraft[]; onPress: () => void };

/** Messages that could not be sent, while another one stands in the field. */
export function WaitingBar({ waiting, onPress }: WaitingBarProps) {
  const [{ text, attachments } = { text: '', attachments: [] }] = waiting;
  const excerpt = text.trim() || attachments.map(({ name }) => name).join(t('、'));
  const title = t('还有 {n} 条消息没有发出', { n: waiting.length });
  return (
    <Pressable
      role="button"
      aria-label={title + t('：') + excerpt}
      onPress={onPress}
      style={({ pressed }) => [styles.bar, pressed && styles.pressed]}
    >
      <Ionicons name="alert-circle-outline" size={18} color={color.danger} />
      <View style={styles.texts}>
        <Text variant="label" tone="danger" numberOfLines={1}>
          {title}
        </Text>
        <Text variant="value" tone="secondary" numberOfLines={1}>
          {excerpt}
        </Text>
      </View>
      <Ionicons name="swap-vertical" size={18} color={color.textTertiary} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: HIT,
    marginTop: space.m,
    marginHorizontal: space.m,
    paddingHorizontal: space.l,
    borderRadius: radius.card,
    backgroundColor: color.bgMuted,
  },
  pressed: { opacity: 0.6 },
  texts: { flex: 1, paddingVertical: space.s },
});
