import { FormSheet } from '@/core/form/form-sheet';
import { usePageForm } from '@/core/form/page-form';
import { t } from '@/i18n/locale';
import { Input } from '@/ui';
import { DateTimeField } from '@/ui/date-time-field';
import { PriorityField } from '../priority-field';
import type { ActionFormProps } from './action-sheet';
import { CORE_LIMITS, coreFieldsOf, corePatch } from './core-fields';

/** Changes what a task is about. */
export function EditSheet({ task, place, visible, onClose, onSubmit }: ActionFormProps) {
  const form = usePageForm(place, coreFieldsOf(task), CORE_LIMITS, visible);
  const { values: fields, change, notes } = form;
  const { title, priority, plannedEndAt, completionCriteria, description } = fields;
  return (
    <FormSheet
      visible={visible}
      onClose={onClose}
      title={t('编辑任务')}
      failed={t('保存失败')}
      form={form}
      submit={{
        label: t('保存'),
        disabled: title.trim() === '' || form.isTooLong,
        onPress: () => onSubmit({ patch: corePatch(form.changes) }),
      }}
    >
      <Input
        required
        label={t('任务标题')}
        value={title}
        onChangeText={(text) => change({ title: text })}
        {...notes.title}
      />
      <PriorityField value={priority} onChange={(chosen) => change({ priority: chosen })} />
      <DateTimeField
        label={t('计划结束')}
        value={plannedEndAt}
        onChange={(moment) => change({ plannedEndAt: moment })}
      />
      <Input
        multiline
        label={t('完成标准')}
        value={completionCriteria}
        onChangeText={(text) => change({ completionCriteria: text })}
        {...notes.completionCriteria}
      />
      <Input
        multiline
        label={t('任务说明')}
        value={description}
        onChangeText={(text) => change({ description: text })}
        {...notes.description}
      />
    </FormSheet>
  );
}
