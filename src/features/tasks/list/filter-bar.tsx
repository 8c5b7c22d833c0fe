import { StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { SearchField, space } from '@/ui';
import { FilterChip } from '@/ui/form';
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
  const options = statuses.map((value) => ({ value, label: t(labelOf(value) ?? '') }));
  return (
    <View style={styles.bar}>
      <View style={styles.search}>
        <SearchField
          value={filter.keyword}
          onChangeText={(keyword) => onFilter({ keyword })}
          placeholder={placeholder}
        />
      </View>
      <FilterChip
        label={t('状态')}
        all={t('全部状态')}
        options={options}
        value={filter.status}
        onChange={(status) => onFilter({ status })}
        style={styles.status}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', gap: space.m, padding: space.gutter, paddingBottom: space.l },
  search: { flex: 1 },
  status: { maxWidth: '50%' },
});
