import { StyleSheet, View } from 'react-native';
import type { TaskDto } from '@/contracts/tasks';
import { t } from '@/i18n/locale';
import { Pill, type PillTone, space, spoken } from '@/ui';
import { taskStatusLabel, taskStatusTone } from './task-rules';

type TaskState = Pick<TaskDto, 'status' | 'overdue'>;

/** Where a task stands, and whether it should be further. */
export function statusPills({ status, overdue }: TaskState): { key: string; label: string; tone: PillTone }[] {
  const label = taskStatusLabel(status);
  return [
    ...(label ? [{ key: 'status', label: t(label), tone: taskStatusTone(status) ?? 'neutral' }] : []),
    ...(overdue ? [{ key: 'overdue', label: t('已逾期'), tone: 'overdue' as const }] : []),
  ];
}

/** The same as one text. */
export const statusText = (task: TaskState): string => spoken(...statusPills(task).map(({ label }) => label));

export const TaskStatusPills = ({ task }: { task: TaskState }) => (
  <View style={styles.pills}>
    {statusPills(task).map(({ key, ...pill }) => (
      <Pill key={key} {...pill} />
    ))}
  </View>
);

const styles = StyleSheet.create({ pills: { flexDirection: 'row', flexWrap: 'wrap', gap: space.m } });
