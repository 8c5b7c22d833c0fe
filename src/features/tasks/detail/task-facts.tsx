import { StyleSheet, View } from 'react-native';
import { TASK_PRIORITY_LABELS, type TaskDetailDto, type TaskProgressRecord } from '@/contracts/tasks';
import { shortTime } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { inOneLine, space, Text } from '@/ui';
import { Collapsible, Facts } from '@/ui/form';
import { FileSection } from '../files/file-section';
import { initiatorLabel, spaceFactItems } from '../task-space-rows';

type TaskFactsProps = {
  task: TaskDetailDto;
  /** In an object's sheet, where each part has a panel of its own. */
  inSheet?: boolean;
};

/** All that is known of a task but what was said and done about it. */
export function TaskFacts({ task, inSheet = false }: TaskFactsProps) {
  const about = [
    { key: 'priority', label: t('优先级'), value: t(TASK_PRIORITY_LABELS[task.priority]) },
    { key: 'acceptance', label: t('需验收'), value: task.requiresAcceptance ? t('是') : t('否') },
    { key: 'assignee', label: t('负责人'), value: task.assigneeName },
    { key: 'initiator', label: t('发起人'), value: initiatorLabel(task) },
  ];
  const times = [
    { key: 'start', label: t('计划开始'), value: shortTime(task.plannedStartAt) },
    { key: 'end', label: t('计划结束'), value: shortTime(task.plannedEndAt) },
  ];
  const place = spaceFactItems(task);
  const progress = { key: 'progress', label: t('进度'), value: `${task.progressPercent}%` };
  return (
    <View style={inSheet ? styles.panels : styles.facts}>
      {/* On its page, the head shows the progress. */}
      <Facts
        paired={!inSheet}
        items={inSheet ? [progress, ...about, ...place, ...times] : [...about, ...times, ...place]}
      />
      <View style={inSheet && styles.panels}>
        <Collapsible framed={inSheet} title={t('任务内容')} empty={t('暂无内容')}>
          {task.description}
        </Collapsible>
        <Collapsible framed={inSheet} title={t('完成标准')} empty={t('暂无完成标准')}>
          {task.completionCriteria}
        </Collapsible>
        <FileSection task={task} kind="material" inSheet={inSheet} />
        <FileSection task={task} kind="deliverable" inSheet={inSheet} />
        <Collapsible framed={inSheet} title={t('进度记录')} empty={t('暂无进度记录')}>
          {task.progressRecords.map((record) => (
            <Text key={record.id}>{progressLine(record)}</Text>
          ))}
        </Collapsible>
      </View>
    </View>
  );
}

const progressLine = ({ percent, recordedByName, createdAt, note }: TaskProgressRecord): string =>
  inOneLine(`${percent}%`, recordedByName, shortTime(createdAt), note);

const styles = StyleSheet.create({
  facts: { gap: space.l, padding: space.xl, paddingBottom: space.m },
  panels: { gap: space.l },
});
