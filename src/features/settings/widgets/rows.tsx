import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, View } from 'react-native';
import { color, HIT, Input, type InputProps, Switch, space, Text, type } from '@/ui';

/** Something to read, and to copy. */
export function InfoRow({ label, value }: { label: string; value: string }) {
  return (
    <View accessible aria-label={`${label} ${value}`} style={styles.row}>
      <Text tone="secondary" style={styles.label}>
        {label}
      </Text>
      <Text selectable numberOfLines={2} style={[styles.value, styles.right]}>
        {value}
      </Text>
    </View>
  );
}

/** A text that is changed in place. */
export function EditRow({ label, ...field }: Omit<InputProps, 'style'> & { label: string }) {
  return (
    <View style={styles.row}>
      <Text tone="secondary" style={styles.label}>
        {label}
      </Text>
      <View style={styles.value}>
        <Input returnKeyType="done" accessibilityLabel={label} {...field} style={styles.field} />
      </View>
    </View>
  );
}

type SelectRowProps = { label: string; value: string; onPress: () => void };

/** Shows what was chosen; a press opens the choices. */
export function SelectRow({ label, value, onPress }: SelectRowProps) {
  return (
    <Pressable
      role="button"
      aria-label={`${label} ${value}`}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <Text style={styles.label}>{label}</Text>
      <View style={[styles.value, styles.choice]}>
        <Text tone="secondary" numberOfLines={2} style={styles.chosen}>
          {value}
        </Text>
        <Ionicons name="chevron-down" size={16} color={color.textTertiary} />
      </View>
    </Pressable>
  );
}

type SwitchRowProps = {
  title: string;
  description?: string;
  value: boolean;
  onChange: (value: boolean) => void;
  disabled?: boolean;
};

export function SwitchRow({ title, description, ...control }: SwitchRowProps) {
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text variant="listTitle">{title}</Text>
        {description ? (
          <Text variant="label" tone="tertiary">
            {description}
          </Text>
        ) : null}
      </View>
      <Switch label={title} {...control} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 52,
    gap: space.l,
    paddingHorizontal: space.gutter,
    paddingVertical: 10,
    backgroundColor: color.surface,
  },
  pressed: { backgroundColor: color.bgHover },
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
  choice: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: space.xs },
  chosen: { flexShrink: 1, textAlign: 'right' },
  texts: { flex: 1, gap: space.xxs },
});
