import { TASK_PRIORITY_LABELS, TaskPriority } from '@/contracts/tasks';
import { t } from '@/i18n/locale';
import { Field, Segmented } from '@/ui/form';

type PriorityFieldProps = { value: TaskPriority; onChange: (priority: TaskPriority) => void };

/** How urgent a task is. */
export function PriorityField(props: PriorityFieldProps) {
  const options = TaskPriority.options.map((value) => ({ value, label: t(TASK_PRIORITY_LABELS[value]) }));
  return (
    <Field label={t('优先级')}>
      <Segmented label={t('优先级')} options={options} {...props} />
    </Field>
  );
}
