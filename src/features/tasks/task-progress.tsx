import { StyleSheet, View } from 'react-native';
import type { TaskDto } from '@/contracts/tasks';
import { space, Text } from '@/ui';
import { ProgressBar } from '@/ui/form';

type Progress = Pick<TaskDto, 'status' | 'overdue' | 'progressPercent'>;

/** How far a task is. */
export function TaskProgress({ task: { status, overdue, progressPercent } }: { task: Progress }) {
  const state = status === 'completed' ? 'completed' : overdue ? 'overdue' : 'progress';
  const tone = { completed: 'success', overdue: 'danger', progress: 'brand' } as const;
  return (
    <View style={styles.row}>
      <View style={styles.bar}>
        <ProgressBar percent={progressPercent} tone={state} />
      </View>
      <Text variant="label" tone={tone[state]} style={styles.percent}>
        {progressPercent}%
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  bar: { flex: 1 },
  percent: { minWidth: 36, textAlign: 'right', fontVariant: ['tabular-nums'] },
});
