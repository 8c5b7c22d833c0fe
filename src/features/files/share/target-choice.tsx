import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { Button, color, IconButton, space, Text } from '@/ui';
import { TargetFace, TargetList, type TargetListProps } from './target-list';
import type { SendTarget } from './targets';

type TargetChoiceProps = TargetListProps & {
  /** Whoever is chosen; null while the list shows. */
  chosen: SendTarget | null;
  onPick: (target: SendTarget | null) => void;
  /** What goes out. */
  summary: string;
  send: { label: string; busy: boolean; disabled?: boolean; onPress: () => void };
  /** What can be said along with it. */
  children?: ReactNode;
};

/** Asks who is to get something, and then whether it may go to them. */
export function TargetChoice({ chosen, summary, send, children, ...list }: TargetChoiceProps) {
  const { verb, onPick } = list;
  const { busy, ...button } = send;
  const back = () => onPick(null);
  return (
    <>
      {/* Kept while one confirms, so that the search is still there on the way back. */}
      <View style={chosen ? styles.hidden : styles.fill}>
        <TargetList {...list} />
      </View>
      {chosen && (
        <View style={styles.confirm}>
          <View style={styles.target}>
            <IconButton
              label={t('返回')}
              disabled={busy}
              icon={<Ionicons name="chevron-back" size={22} color={color.textPrimary} />}
              onPress={back}
            />
            <TargetFace target={chosen} />
            <View style={styles.fill}>
              <Text variant="label" tone="tertiary">
                {verb}
              </Text>
              <Text variant="listTitle" numberOfLines={1}>
                {chosen.name}
              </Text>
            </View>
          </View>
          <Text variant="label" tone="tertiary" numberOfLines={3}>
            {summary}
          </Text>
          {children}
          <View style={styles.buttons}>
            <Button variant="secondary" label={t('取消')} disabled={busy} onPress={back} style={styles.fill} />
            <Button {...button} loading={busy} style={styles.fill} />
          </View>
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, minWidth: 0 },
  hidden: { display: 'none' },
  confirm: { gap: space.l, paddingHorizontal: space.gutter },
  // The arrow stands above the texts, and not its room for the finger.
  target: { flexDirection: 'row', alignItems: 'center', gap: space.m, marginLeft: -space.l },
  buttons: { flexDirection: 'row', gap: space.l },
});
