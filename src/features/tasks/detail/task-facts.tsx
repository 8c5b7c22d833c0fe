import { StyleSheet, View } from 'react-native';
import { TASK_PRIORITY_LABELS, type TaskDetailDto, type TaskProgressRecord } from '@/contracts/tasks';
import { shortTime } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { space, Text } from '@/ui';
import { Collapsible, Fact } from '@/ui/form';
import { FileSection } from '../files/file-section';
import { initiatorLabel, TaskSpaceRows } from '../task-space-rows';

/** All that is known of a task but what was said and done about it. */
export function TaskFacts({ task }: { task: TaskDetailDto }) {
  const facts = [
    [t('优先级'), t(TASK_PRIORITY_LABELS[task.priority])],
    [t('需验收'), task.requiresAcceptance ? t('是') : t('否')],
    [t('负责人'), task.assigneeName],
    [t('发起人'), initiatorLabel(task)],
    [t('计划开始'), shortTime(task.plannedStartAt)],
    [t('计划结束'), shortTime(task.plannedEndAt)],
  ] as const;
  return (
    <View style={styles.facts}>
      <View style={styles.pairs}>
        {facts.map(([label, value]) => (
          <Fact key={label} label={label} value={value} />
        ))}
      </View>
      <TaskSpaceRows task={task} />
      <View>
        <Collapsible title={t('任务内容')} empty={t('暂无内容')}>
          {task.description}
        </Collapsible>
        <Collapsible title={t('完成标准')} empty={t('暂无完成标准')}>
          {task.completionCriteria}
        </Collapsible>
        <FileSection task={task} kind="material" />
        <FileSection task={task} kind="deliverable" />
        <Collapsible title={t('进度记录')} empty={t('暂无进度记录')}>
          {task.progressRecords.map((record) => (
            <Text key={record.id}>{progressLine(record)}</Text>
          ))}
        </Collapsible>
      </View>
    </View>
  );
}

export const progressLine = ({ percent, recordedByName, createdAt, note }: TaskProgressRecord): string =>
  [`${percent}%`, recordedByName, shortTime(createdAt), note].filter(Boolean).join(' · ');

const styles = StyleSheet.create({
  facts: { gap: space.l, padding: space.xl, paddingBottom: space.m },
  pairs: { flexDirection: 'row', flexWrap: 'wrap', gap: space.l },
});
