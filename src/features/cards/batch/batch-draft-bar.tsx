import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { keepsFocus } from '@/platform/text-field';
import { Button, space, Unasked } from '@/ui';
import { type BatchMessages, useBatch } from './batch.data';

type BatchDraftBarProps = BatchMessages & { conversation: { id: string } };

/** Decides on all that the assistant has drafted last. */
export function BatchDraftBar({ conversation, ...shown }: BatchDraftBarProps) {
  const { batch, timely, isOneLeft, underWay, confirm, cancel } = useBatch(conversation.id, shown);
  const [height, setHeight] = useState(0);
  // Whoever decides on one after the other is about to press the last one: it stays where it is until the talk goes on.
  if (isOneLeft && shown.messages.at(-1)?.kind === 'card') return <View style={{ height }} />;
  if (!batch.length && height) setHeight(0);
  if (!batch.length) return null;
  const disabled = underWay !== undefined;
  return (
    <Unasked {...keepsFocus} style={styles.bar} onLayout={({ nativeEvent: { layout } }) => setHeight(layout.height)}>
      <Button
        compact
        label={t('全部确认（{n}）', { n: timely.length })}
        loading={underWay === 'confirmed'}
        disabled={disabled || !timely.length}
        onPress={() => void confirm()}
        style={styles.button}
      />
      <Button
        compact
        variant="secondary"
        label={t('全部放弃')}
        loading={underWay === 'cancelled'}
        disabled={disabled}
        onPress={() => void cancel()}
        style={styles.button}
      />
    </Unasked>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', gap: space.m, paddingHorizontal: space.l, paddingVertical: space.s },
  button: { flex: 1 },
});
