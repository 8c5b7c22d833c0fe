import { Pressable, StyleSheet, View } from 'react-native';
import { color, HIT, space, Text } from '@/ui';
import type { Option } from './segmented';

export type ChoiceListProps<Key extends string> = {
  options: readonly Option<Key>[];
  value: Key | null;
  onChange: (key: Key) => void;
};

export function ChoiceList<Key extends string>({ options, value, onChange }: ChoiceListProps<Key>) {
  return (
    <View role="radiogroup" style={styles.list}>
      {options.map(({ key, label }) => {
        const chosen = key === value;
        return (
          <Pressable key={key} role="radio" aria-checked={chosen} onPress={() => onChange(key)} style={styles.row}>
            <View style={[styles.ring, chosen && styles.chosenRing]}>{chosen && <View style={styles.dot} />}</View>
            <Text style={styles.label}>{label}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: space.xxs },
  row: { flexDirection: 'row', alignItems: 'center', minHeight: HIT, gap: space.l },
  ring: {
    width: 20,
    height: 20,
    borderRadius: 10,
    borderWidth: 1.5,
    borderColor: color.borderStrong,
    alignItems: 'center',
    justifyContent: 'center',
  },
  chosenRing: { borderColor: color.brand },
  dot: { width: 10, height: 10, borderRadius: 5, backgroundColor: color.brand },
  label: { flexShrink: 1 },
});
