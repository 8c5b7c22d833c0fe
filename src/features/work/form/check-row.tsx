import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, View } from 'react-native';
import { color, HIT, space, Text } from '@/ui';

export type CheckRowProps = {
  checked: boolean;
  onChange: (checked: boolean) => void;
  label: string;
  description?: string | null;
};

/** A statement that is ticked or not. */
export function CheckRow({ checked, onChange, label, description }: CheckRowProps) {
  return (
    <Pressable
      role="checkbox"
      aria-checked={checked}
      onPress={() => onChange(!checked)}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View style={[styles.box, checked && styles.checked]}>
        {checked && <Ionicons name="checkmark" size={14} color={color.textInverse} />}
      </View>
      <View style={styles.texts}>
        <Text>{label}</Text>
        {description ? (
          <Text variant="label" tone="tertiary">
            {description}
          </Text>
        ) : null}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: HIT, gap: space.l, paddingVertical: space.xs },
  pressed: { backgroundColor: color.bgHover },
  box: {
    width: 20,
    height: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 5,
    borderWidth: 1.5,
    borderColor: color.borderStrong,
    backgroundColor: color.surface,
  },
  checked: { borderColor: color.brand, backgroundColor: color.brand },
  texts: { flex: 1 },
});
