import type { TaskDetailDto } from '@/contracts/tasks';
import { StrandedText } from '@/core/form/stranded-text';
import { ActionButtons, ActionRow } from '@/features/work/card/card-frame';
import { t } from '@/i18n/locale';
import { Button, type ButtonProps, useSheet } from '@/ui';
import { isTerminal, type OfferedAction, orderedActions, type TaskAction } from '../task-rules';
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
  const sheet = useSheet<OfferedAction>();
  const actions = orderedActions(task.allowedActions);
  const isOver = isTerminal(task.status);
  return (
    <>
      {(actions.length > 0 || isOver) && (
        <ActionRow>
          <ActionButtons
            running={running}
            actions={actions.map((offered) => ({
              key: offered.action,
              variant: VARIANTS[offered.action] ?? 'secondary',
              label: t(offered.label),
              onPress: () => (offered.flow === 'direct' ? void run(offered.action) : sheet.open(offered)),
            }))}
          />
          {isOver && (
            <Button compact variant="danger" label={t('删除任务')} loading={deleting} onPress={() => void remove()} />
          )}
        </ActionRow>
      )}
      {isOver && !running && !sheet.visible && <StrandedText places={`${taskPath(task.id)}/`} record={task} />}
      {sheet.subject && (
        <ActionSheet
          key={sheet.key}
          task={task}
          offered={sheet.subject}
          onSubmit={(form) => submit(sheet.subject!.action, form)}
          visible={sheet.visible}
          onClose={sheet.close}
        />
      )}
    </>
  );
}
