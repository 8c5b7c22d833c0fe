import { useId } from 'react';
import { StyleSheet, View } from 'react-native';
import { HIT, Input, type InputProps, Spread, Text, type } from '@/ui';
import { rowFrames } from '@/ui/form';

/** Something to read, and to copy. */
export function InfoRow({ label, value }: { label: string; value: string }) {
  return (
    <View style={rowFrames.settings}>
      <Spread
        style={styles.value}
        value={value}
        start={<Text tone="secondary">{label}</Text>}
        end={
          <Text selectable numberOfLines={2} style={styles.right}>
            {value}
          </Text>
        }
      />
    </View>
  );
}

/** A text that is changed in place. */
export function EditRow({ label, ...field }: Omit<InputProps, 'style'> & { label: string }) {
  const labelId = useId();
  return (
    <View style={rowFrames.settings}>
      <Text aria-hidden nativeID={labelId} tone="secondary" style={styles.label}>
        {label}
      </Text>
      <View style={styles.value}>
        <Input returnKeyType="done" aria-labelledby={labelId} {...field} style={styles.field} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  label: { flexShrink: 0, maxWidth: '50%' },
  value: { flex: 1 },
  right: { textAlign: 'right' },
  // As high as the row, so that a press anywhere at its right begins to edit.
  field: {
    minHeight: HIT,
    marginVertical: -10,
    paddingHorizontal: 0,
    paddingVertical: 0,
    borderWidth: 0,
    textAlign: 'right',
    fontSize: type.body.fontSize,
    backgroundColor: 'transparent',
  },
});
