import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { color, HIT, Pressable, radius, space, Text } from '@/ui';
import type { ComposerDraft } from './composer-rules';

type WordsBarProps = {
  icon: ComponentProps<typeof Ionicons>['name'];
  title: string;
  isAlarming?: boolean;
  words: string;
  /** Puts them into the field. */
  onPress: () => void;
};

/** Other words of the same person, which can take the place of those in the field. */
function WordsBar({ icon, title, isAlarming = false, words, onPress }: WordsBarProps) {
  return (
    <Pressable
      role="button"
      aria-label={title + t('：') + words}
      onPress={onPress}
      style={({ pressed }) => [styles.bar, pressed && styles.pressed]}
    >
      <Ionicons name={icon} size={18} color={isAlarming ? color.danger : color.textTertiary} />
      <View style={styles.texts}>
        <Text variant="label" tone={isAlarming ? 'danger' : 'tertiary'} numberOfLines={1}>
          {title}
        </Text>
        <Text variant="value" tone="secondary" numberOfLines={1}>
          {words}
        </Text>
      </View>
      <Ionicons name="swap-vertical" size={18} color={color.textTertiary} />
    </Pressable>
  );
}

type WaitingBarProps = { waiting: readonly ComposerDraft[]; onPress: () => void };

/** Messages that could not be sent, while another one stands in the field. */
export function WaitingBar({ waiting, onPress }: WaitingBarProps) {
  const [{ text, attachments } = { text: '', attachments: [] }] = waiting;
  const words = text.trim() || attachments.map(({ name }) => name).join(t('、'));
  const title = t('还有 {n} 条消息没有发出', { n: waiting.length });
  return <WordsBar isAlarming icon="alert-circle-outline" title={title} words={words} onPress={onPress} />;
}

/** What stood in the field before the site wrote it better. */
export const BeforeBar = ({ before, onPress }: { before: string; onPress: () => void }) => (
  <WordsBar icon="arrow-undo-outline" title={t('换回之前的文字')} words={before.trim()} onPress={onPress} />
);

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
