import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { color, HIT, OptionSheet, radius, SearchField, space, Text } from '@/ui';
import type { TaskFilter } from '../task-rules';

export type FilterBarProps = {
  filter: TaskFilter;
  onFilter: (patch: Partial<TaskFilter>) => void;
  placeholder: string;
  /** The states on offer. */
  statuses: readonly string[];
  labelOf: (status: string) => string | undefined;
};

/** Narrows a list down by words and by a state. */
export function FilterBar({ filter, onFilter, placeholder, statuses, labelOf }: FilterBarProps) {
  const [choosing, setChoosing] = useState(false);
  const options = ['', ...statuses].map((value) => ({ value, label: t(labelOf(value) ?? '全部状态') }));
  const chosen = options.find(({ value }) => value === filter.status)?.label;
  const isNarrowed = filter.status !== '';
  return (
    <View style={styles.bar}>
      <View style={styles.search}>
        <SearchField
          value={filter.keyword}
          onChangeText={(keyword) => onFilter({ keyword })}
          placeholder={placeholder}
        />
      </View>
      <Pressable
        role="button"
        aria-label={t('状态')}
        aria-valuetext={chosen}
        onPress={() => setChoosing(true)}
        style={[styles.chip, isNarrowed && styles.narrowed]}
      >
        <Text tone={isNarrowed ? 'brand' : 'secondary'} numberOfLines={1} style={styles.label}>
          {chosen}
        </Text>
        <Ionicons name="chevron-down" size={14} color={isNarrowed ? color.brand : color.textTertiary} />
      </Pressable>
      <OptionSheet
        visible={choosing}
        onClose={() => setChoosing(false)}
        title={t('状态')}
        options={options}
        value={filter.status}
        onSelect={(status) => onFilter({ status })}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', gap: space.m, padding: space.gutter, paddingBottom: space.l },
  search: { flex: 1 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    maxWidth: '42%',
    minHeight: HIT,
    gap: space.xs,
    paddingHorizontal: space.l,
    borderWidth: 1,
    borderColor: color.surface,
    borderRadius: radius.control,
    backgroundColor: color.surface,
  },
  narrowed: { borderColor: color.brand, backgroundColor: color.brandSoft },
  label: { flexShrink: 1 },
});
