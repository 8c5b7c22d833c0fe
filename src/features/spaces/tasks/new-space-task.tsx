import { StyleSheet } from 'react-native';
import { FormPage } from '@/core/form/form-page';
import { useDirectoryMembers } from '@/features/people/members.data';
import { PriorityField } from '@/features/tasks/priority-field';
import { PersonField } from '@/features/work/form/person-field';
import { t, tText } from '@/i18n/locale';
import { Input, space, Text } from '@/ui';
import { DateTimeField } from '@/ui/date-time-field';
import { Card, ChoiceField, SwitchRow } from '@/ui/form';
import { type SpaceTaskDraft, useCreateSpaceTask, useSpaceTask } from './new-space-task.data';

/** Gives a task of a space to one of its members, or to a digital worker for whom a member answers. */
export function NewSpaceTask({ id }: { id: string }) {
  const draft = useSpaceTask(id);
  const { form, task, change, executor, gone } = draft;
  const { title, description, completionCriteria } = task;
  const create = useCreateSpaceTask(id, form.lost);
  const { notes } = form;
  return (
    <FormPage
      form={form}
      submit={{
        label: t('创建'),
        disabled: title.trim() === '' || !task.assigneeId || Object.values(gone).includes(true) || form.isTooLong,
        failed: t('创建失败'),
        onPress: () => create(task),
      }}
    >
      <Card style={styles.card}>
        <Input
          autoFocus
          required
          label={t('任务标题')}
          placeholder={t('输入任务标题')}
          value={title}
          onChangeText={(text) => change({ title: text })}
          {...notes.title}
        />
        <WhoAndWhen {...draft} />
        <PriorityField value={task.priority} onChange={(priority) => change({ priority })} />
        <SwitchRow
          label={t('需要验收')}
          description={executor ? t('结果必须由负责人验收（否则由项目经理 AI 验收）') : t('完成后需要发起人验收')}
          value={task.requiresAcceptance}
          onChange={(requiresAcceptance) => change({ requiresAcceptance })}
        />
      </Card>
      <Card style={styles.card}>
        <Input
          multiline
          label={t('任务内容')}
          placeholder={t('描述要做什么、交付物形式。')}
          value={description}
          onChangeText={(text) => change({ description: text })}
          hint={executor && t('写清楚要做什么、背景和注意事项，{name} 会据此执行。', { name: tText(executor.name) })}
          {...notes.description}
        />
        <Input
          multiline
          label={t('完成标准')}
          placeholder={t('写清验收标准，项目经理 AI 据此验收。')}
          value={completionCriteria}
          onChangeText={(text) => change({ completionCriteria: text })}
          {...notes.completionCriteria}
        />
      </Card>
    </FormPage>
  );
}

function WhoAndWhen({ task, change, members, workers = [], executor, stages = [], gone }: SpaceTaskDraft) {
  const { data: colleagues } = useDirectoryMembers();
  const byWorker = (name: string) => t('数字员工：{name}', { name: tText(name) });
  return (
    <>
      <ChoiceField
        label={t('执行方式')}
        hint={executor && t('数字员工完成后，负责人验收结果。')}
        options={[
          { value: null, label: t('由成员完成') },
          ...workers.map(({ id, name }) => ({ value: id, label: byWorker(name) })),
        ]}
        value={task.executorId}
        onChange={(executorId) => change({ executorId })}
        {...(gone.executor && chooseAgain())}
      />
      <PersonField
        required
        label={executor ? t('负责人（验收人）') : t('负责人')}
        placeholder={t('请选择')}
        people={members.people}
        query={members.query}
        shown={gone.assignee ? colleagues?.find(({ id }) => id === task.assigneeId)?.name : null}
        selectedId={task.assigneeId}
        onSelect={(person) => change({ assigneeId: person.id })}
        {...(gone.assignee && chooseAgain())}
      />
      <DateTimeField
        required
        label={t('计划结束')}
        value={task.plannedEndAt}
        onChange={(plannedEndAt) => change({ plannedEndAt })}
      />
      {(stages.length > 0 || gone.stage) && (
        <ChoiceField
          label={t('所属阶段')}
          options={[
            { value: null, label: t('不归入阶段') },
            ...stages.map(({ id, name }) => ({ value: id, label: name })),
          ]}
          value={task.stageId}
          onChange={(stageId) => change({ stageId })}
          {...(gone.stage && chooseAgain())}
        />
      )}
    </>
  );
}

/** For a field whose choice is gone. */
const chooseAgain = () => ({
  invalid: true,
  placeholder: t('请选择'),
  hint: (
    <Text variant="label" tone="danger" aria-live="polite">
      {t('原来的选择已失效，请重新选择')}
    </Text>
  ),
});

const styles = StyleSheet.create({ card: { gap: space.l } });
