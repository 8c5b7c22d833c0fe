import { StyleSheet, View } from 'react-native';
import type { TaskDto } from '@/contracts/tasks';
import { t } from '@/i18n/locale';
import { Pill, space } from '@/ui';
import { TASK_STATUS_TONES, taskStatusLabel } from './task-rules';

/** Where a task stands, and whether it should be further. */
export function TaskStatusPills({ task: { status, overdue } }: { task: Pick<TaskDto, 'status' | 'overdue'> }) {
  const label = taskStatusLabel(status);
  return (
    <View style={styles.pills}>
      {label ? <Pill label={t(label)} tone={TASK_STATUS_TONES[status]} /> : null}
      {overdue && <Pill label={t('已逾期')} tone="overdue" />}
    </View>
  );
}

const styles = StyleSheet.create({ pills: { flexDirection: 'row', flexWrap: 'wrap', gap: space.m } });
