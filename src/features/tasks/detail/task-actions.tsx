import type { TaskDetailDto } from '@/contracts/tasks';
import { ObjectActions } from '@/features/work/card/object-actions';
import { t } from '@/i18n/locale';
import { Button, type ButtonProps } from '@/ui';
import { isTerminal, orderedActions, TASK_ACTIONS, type TaskAction } from '../task-rules';
import { taskPath } from '../tasks.data';
import { ActionSheet } from './action-sheet';
import { useDeleteTask, useTaskWrites } from './task-actions.data';

const VARIANTS: Partial<Record<TaskAction, ButtonProps['variant']>> = {
  submit_completion: 'primary',
  accept_pass: 'primary',
  cancel: 'danger',
};

/** What can be done about a task. */
export function TaskActions({ task }: { task: TaskDetailDto }) {
  const { running, run, submit } = useTaskWrites(task);
  const { deleting, remove } = useDeleteTask(task.id);
  const isOver = isTerminal(task.status);
  return (
    <ObjectActions
      path={taskPath(task.id)}
      record={task}
      // A list, which shows it until it has been read itself, doesn't tell what can be done.
      isOver={isOver}
      running={running}
      actions={orderedActions(task.allowedActions).map((action) => ({
        key: action,
        variant: VARIANTS[action] ?? 'secondary',
        label: t(TASK_ACTIONS[action].label),
        ...(TASK_ACTIONS[action].flow === 'direct' && { run: () => run(action) }),
      }))}
      form={(action, sheet) => (
        <ActionSheet {...sheet} task={task} action={action} onSubmit={(form) => submit(action, form)} />
      )}
    >
      {isOver && (
        <Button compact variant="danger" label={t('删除任务')} loading={deleting} onPress={() => void remove()} />
      )}
    </ObjectActions>
  );
}
