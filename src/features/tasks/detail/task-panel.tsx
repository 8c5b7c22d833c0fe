import { StyleSheet, View } from 'react-native';
import { TASK_PRIORITY_LABELS, type TaskDetailDto } from '@/contracts/tasks';
import { Block, Facts } from '@/features/work/detail/blocks';
import { DetailHead } from '@/features/work/detail/detail-head';
import { useObjectRefresh } from '@/features/work/detail/object-refresh.data';
import { PanelState } from '@/features/work/detail/panel-state';
import { shortTime } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { space, Text } from '@/ui';
import { Collapsible } from '@/ui/form';
import { FILE_WORDS, filesOf, TaskFiles } from '../files/file-section';
import { TASK_STATUS_TONES, taskStatusLabel } from '../task-rules';
import { initiatorLabel, spaceFactItems } from '../task-space-rows';
import { taskKeys, useTask } from '../tasks.data';
import { TaskActions } from './task-actions';
import { progressLine } from './task-facts';
import { TASK_RELATIONS } from './task-head';
import { TaskTabs } from './task-tabs';

export function TaskPanel({ id }: { id: string }) {
  useObjectRefresh('task', id, taskKeys.detail(id));
  return (
    <PanelState query={useTask(id)} missing={t('该任务不存在或你无权查看')} failed={t('任务详情加载失败')}>
      {(task) => <TaskBody task={task} />}
    </PanelState>
  );
}

function TaskBody({ task }: { task: TaskDetailDto }) {
  const { status, overdue, relation, title } = task;
  const eyebrow = TASK_RELATIONS[relation];
  const state = taskStatusLabel(status);
  return (
    <>
      <DetailHead
        eyebrow={eyebrow && t(eyebrow)}
        title={title}
        pills={[
          ...(state ? [{ key: 'status', label: t(state), tone: TASK_STATUS_TONES[status] ?? 'neutral' }] : []),
          ...(overdue ? [{ key: 'overdue', label: t('已逾期'), tone: 'overdue' as const }] : []),
        ]}
      />
      <TaskActions task={task} />
      <TaskTabs spread task={task} Frame={Block}>
        <TaskDetails task={task} />
      </TaskTabs>
    </>
  );
}

function TaskDetails({ task }: { task: TaskDetailDto }) {
  const { description, completionCriteria, progressRecords } = task;
  return (
    <View style={styles.details}>
      <Facts
        items={[
          { key: 'progress', label: t('进度'), value: `${task.progressPercent}%` },
          { key: 'priority', label: t('优先级'), value: t(TASK_PRIORITY_LABELS[task.priority]) },
          { key: 'acceptance', label: t('需验收'), value: task.requiresAcceptance ? t('是') : t('否') },
          { key: 'assignee', label: t('负责人'), value: task.assigneeName },
          { key: 'initiator', label: t('发起人'), value: initiatorLabel(task) },
          ...spaceFactItems(task, true),
          { key: 'start', label: t('计划开始'), value: shortTime(task.plannedStartAt) },
          { key: 'end', label: t('计划结束'), value: shortTime(task.plannedEndAt) },
        ]}
      />
      <Collapsible framed title={t('任务内容')} empty={t('暂无内容')}>
        {description}
      </Collapsible>
      <Collapsible framed title={t('完成标准')} empty={t('暂无完成标准')}>
        {completionCriteria}
      </Collapsible>
      {(['material', 'deliverable'] as const).map((kind) => (
        <Collapsible
          key={kind}
          framed
          title={t(FILE_WORDS[kind].title)}
          defaultOpen={filesOf({ task, kind }).length > 0}
        >
          <TaskFiles inSheet task={task} kind={kind} />
        </Collapsible>
      ))}
      <Collapsible framed title={t('进度记录')} empty={t('暂无进度记录')}>
        {progressRecords.map((record) => (
          <Text key={record.id}>{progressLine(record)}</Text>
        ))}
      </Collapsible>
    </View>
  );
}

const styles = StyleSheet.create({ details: { gap: space.l } });
