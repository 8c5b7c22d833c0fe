import { StyleSheet } from 'react-native';
import { TASK_DESCRIPTION_MAX, TASK_TITLE_MAX, type TaskPriority } from '@/contracts/tasks';
import { FormPage } from '@/core/form/form-page';
import { usePageForm } from '@/core/form/page-form';
import { useSession } from '@/core/session/session';
import { pickableMembers, useDirectoryMembers } from '@/features/people/members.data';
import { PersonField } from '@/features/work/form/person-field';
import { t } from '@/i18n/locale';
import { Input, space } from '@/ui';
import { DateTimeField } from '@/ui/date-time-field';
import { Card, Field, SwitchRow } from '@/ui/form';
import { PriorityField } from '../priority-field';
import { defaultDeadline } from '../task-rules';
import { useCreateTask } from './new-task.data';

const emptyTask = () => ({
  title: '',
  description: '',
  priority: 'medium' as TaskPriority,
  plannedEndAt: defaultDeadline(),
  /** Null stands for oneself. */
  assigneeId: null as string | null,
  requiresAcceptance: false,
});

const LIMITS = { title: TASK_TITLE_MAX, description: TASK_DESCRIPTION_MAX };

/** Makes a task of one's own, or asks a colleague to take one on. */
export function NewTask() {
  const form = usePageForm('a task', emptyTask, LIMITS);
  const { values: task, change, notes } = form;
  const { title, description, assigneeId } = task;
  const create = useCreateTask(form.lost);
  return (
    <FormPage
      form={form}
      submit={{
        label: assigneeId ? t('发送任务请求') : t('创建'),
        disabled: title.trim() === '' || form.isTooLong,
        failed: t('创建失败'),
        onPress: () => create(task),
      }}
    >
      <Card style={styles.card}>
        <Input
          autoFocus
          required
          label={t('任务标题')}
          value={title}
          onChangeText={(text) => change({ title: text })}
          {...notes.title}
        />
        <AssigneeField
          value={assigneeId}
          onChange={(id) => change({ assigneeId: id, ...(!id && { requiresAcceptance: false }) })}
        />
        <DateTimeField
          required
          label={t('计划结束')}
          value={task.plannedEndAt}
          onChange={(moment) => change({ plannedEndAt: moment })}
        />
        <PriorityField value={task.priority} onChange={(priority) => change({ priority })} />
        {assigneeId && (
          <Field label={t('需要验收')}>
            <SwitchRow
              label={t('完成后由我验收')}
              value={task.requiresAcceptance}
              onChange={(requiresAcceptance) => change({ requiresAcceptance })}
            />
          </Field>
        )}
      </Card>
      <Card>
        <Input
          multiline
          label={t('任务内容')}
          value={description}
          onChangeText={(text) => change({ description: text })}
          {...notes.description}
        />
      </Card>
    </FormPage>
  );
}

type AssigneeFieldProps = { value: string | null; onChange: (employeeId: string | null) => void };

/** Who is to do it: oneself, or a colleague. */
function AssigneeField({ value, onChange }: AssigneeFieldProps) {
  const { data: session } = useSession();
  const directory = useDirectoryMembers();
  const myself = { id: session?.employeeId ?? '', name: t('我自己'), status: 'active' } as const;
  return (
    <PersonField
      label={t('负责人')}
      hint={t('留空则为自建任务，指派他人将发送任务请求')}
      people={directory.data && pickableMembers(directory.data, myself.id, [value])}
      query={directory}
      first={myself}
      searchLabel={t('搜索同事')}
      shown={value ? null : myself.name}
      selectedId={value ?? myself.id}
      onSelect={({ id }) => onChange(id === myself.id ? null : id)}
    />
  );
}

const styles = StyleSheet.create({ card: { gap: space.l } });
