import { TASK_CRITERIA_MAX, TASK_DESCRIPTION_MAX, TASK_TITLE_MAX } from '@/contracts/tasks';
import { FormSheet } from '@/core/form/form-sheet';
import { useFormValues } from '@/core/form/form-values';
import { t } from '@/i18n/locale';
import { Input, lengthState } from '@/ui';
import { DateTimeField } from '@/ui/date-time-field';
import { PriorityField } from '../priority-field';
import type { ActionFormProps } from './action-sheet';
import { canSave, coreFieldsOf, corePatch } from './core-fields';

/** Changes what a task is about. */
export function EditSheet({ task, visible, onClose, onSubmit }: ActionFormProps) {
  const { values: fields, change, hasChanges } = useFormValues(coreFieldsOf(task));
  const { title, priority, plannedEnd, criteria, description } = fields;
  return (
    <FormSheet
      visible={visible}
      onClose={onClose}
      title={t('编辑任务')}
      failed={t('保存失败')}
      hasChanges={hasChanges}
      submit={{
        label: t('保存'),
        disabled: !canSave(fields),
        onPress: () => onSubmit({ patch: corePatch(task, fields) }),
      }}
    >
      <Input
        required
        label={t('任务标题')}
        value={title}
        onChangeText={(text) => change({ title: text })}
        {...lengthState(title, TASK_TITLE_MAX)}
      />
      <PriorityField value={priority} onChange={(chosen) => change({ priority: chosen })} />
      <DateTimeField label={t('计划结束')} value={plannedEnd} onChange={(moment) => change({ plannedEnd: moment })} />
      <Input
        multiline
        label={t('完成标准')}
        value={criteria}
        onChangeText={(text) => change({ criteria: text })}
        {...lengthState(criteria, TASK_CRITERIA_MAX)}
      />
      <Input
        multiline
        label={t('任务说明')}
        value={description}
        onChangeText={(text) => change({ description: text })}
        {...lengthState(description, TASK_DESCRIPTION_MAX)}
      />
    </FormSheet>
  );
}
