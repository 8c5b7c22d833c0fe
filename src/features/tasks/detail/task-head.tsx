import { StyleSheet, View } from 'react-native';
import type { TaskDetailDto } from '@/contracts/tasks';
import { ActionRow } from '@/features/work/card/card-frame';
import { t } from '@/i18n/locale';
import { Button, type ButtonProps, color, radius, space, Text, useSheet } from '@/ui';
import { Card } from '@/ui/form';
import { TaskProgress } from '../task-progress';
import { formatTime, isTerminal, type OfferedAction, orderedActions, type TaskAction } from '../task-rules';
import { TaskStatusPills } from '../task-status-pills';
import { ActionSheet } from './action-sheet';
import { useAct, useDeleteTask, useDirectAction } from './task-actions.data';

const RELATIONS = { assigned_to_me: '我负责的', created_by_me: '我发起的', none: null };

/** What a task is, how far it is, and what can be done about it. */
export function TaskHead({ task }: { task: TaskDetailDto }) {
  const relation = RELATIONS[task.relation];
  return (
    <Card style={styles.card}>
      <View style={styles.title}>
        {relation && (
          <Text variant="label" tone="tertiary">
            {t(relation)}
          </Text>
        )}
        <Text variant="dialogTitle" role="heading" selectable>
          {task.title}
        </Text>
      </View>
      <View style={styles.state}>
        <TaskStatusPills task={task} />
        <View>
          <Text variant="label" tone="tertiary">
            {t('计划结束')}
          </Text>
          <Text variant="listTitle" tone={task.overdue ? 'danger' : 'primary'} style={styles.digits}>
            {formatTime(task.plannedEndAt)}
          </Text>
        </View>
        <View>
          <Text variant="label" tone="tertiary">
            {t('进度')}
          </Text>
          <TaskProgress task={task} />
        </View>
      </View>
      <TaskActions task={task} />
    </Card>
  );
}

const VARIANTS: Partial<Record<TaskAction, ButtonProps['variant']>> = {
  submit_completion: 'primary',
  accept_pass: 'primary',
  cancel: 'danger',
};

function TaskActions({ task }: { task: TaskDetailDto }) {
  const act = useAct(task);
  const { running, run } = useDirectAction(act);
  const { deleting, remove } = useDeleteTask(task.id);
  const sheet = useSheet<OfferedAction>();
  const actions = orderedActions(task.allowedActions);
  const isOver = isTerminal(task.status);
  return (
    <>
      {(actions.length > 0 || isOver) && (
        <ActionRow>
          {actions.map((offered) => (
            <Button
              key={offered.action}
              compact
              variant={VARIANTS[offered.action] ?? 'secondary'}
              label={t(offered.label)}
              loading={running === offered.action}
              disabled={running !== null}
              onPress={() => (offered.flow === 'direct' ? void run(offered.action) : sheet.open(offered))}
            />
          ))}
          {isOver && (
            <Button compact variant="danger" label={t('删除任务')} loading={deleting} onPress={() => void remove()} />
          )}
        </ActionRow>
      )}
      {sheet.subject && (
        <ActionSheet
          key={sheet.key}
          task={task}
          offered={sheet.subject}
          act={act}
          visible={sheet.visible}
          onClose={sheet.close}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.l },
  title: { gap: space.xxs },
  state: { gap: space.l, padding: space.l, borderRadius: radius.control, backgroundColor: color.bgMuted },
  digits: { fontVariant: ['tabular-nums'] },
});
