import { StyleSheet, View } from 'react-native';
import { TASK_PRIORITY_LABELS, TaskPriority } from '@/contracts/tasks';
import { t } from '@/i18n/locale';
import { space } from '@/ui';
import { FieldLabel, Segmented } from '@/ui/form';

type PriorityFieldProps = { value: TaskPriority; onChange: (priority: TaskPriority) => void };

/** How urgent a task is. */
export function PriorityField({ value, onChange }: PriorityFieldProps) {
  const options = TaskPriority.options.map((priority) => ({
    value: priority,
    label: t(TASK_PRIORITY_LABELS[priority]),
  }));
  return (
    <View style={styles.field}>
      <FieldLabel label={t('优先级')} />
      <Segmented label={t('优先级')} options={options} value={value} onChange={onChange} />
    </View>
  );
}

const styles = StyleSheet.create({ field: { gap: space.s } });
