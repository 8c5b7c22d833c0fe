import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet } from 'react-native';
import { color, space, Text } from '@/ui';
import { Panel } from '@/ui/form';

export type CheckItem = { key: string; label: string; checked: boolean; onPress: () => void };

export type CheckListProps = {
  items: readonly CheckItem[];
  /** Whether several can be checked; with one, a press is the choice. */
  multiple?: boolean;
};

/** A page's list to choose from. */
export function CheckList({ items, multiple = false }: CheckListProps) {
  return (
    <Panel padded={false}>
      {items.map(({ key, label, checked, onPress }) => (
        <Pressable
          key={key}
          role={multiple ? 'checkbox' : 'button'}
          aria-checked={multiple ? checked : undefined}
          aria-selected={multiple ? undefined : checked}
          onPress={onPress}
          style={({ pressed }) => [styles.row, pressed && styles.pressed]}
        >
          <Text variant="listTitle" style={styles.label}>
            {label}
          </Text>
          {checked && <Ionicons name="checkmark" size={18} color={color.brand} />}
        </Pressable>
      ))}
    </Panel>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 52, gap: space.l, paddingHorizontal: space.l },
  pressed: { backgroundColor: color.bgHover },
  label: { flex: 1 },
});
