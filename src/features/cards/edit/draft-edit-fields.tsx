import { StyleSheet, View } from 'react-native';
import type { DraftEditView } from '@/contracts/drafts';
import { MEETING_MODE_LABELS, MeetingMode } from '@/contracts/meetings';
import { TASK_PRIORITY_LABELS, TaskPriority } from '@/contracts/tasks';
import type { Notes } from '@/core/form/notes';
import { useChosenName } from '@/features/people/person-status.data';
import { DateField } from '@/features/work/form/date-field';
import { durationLabel } from '@/features/work/form/durations';
import { EndsAt } from '@/features/work/form/meeting-time-fields';
import { ParticipantsField } from '@/features/work/form/participants-field';
import { t } from '@/i18n/locale';
import { Input, space, Text } from '@/ui';
import { Field, Panel, Segmented, SelectField, SwitchRow } from '@/ui/form';
import { type DraftEditForm, isOnlineMeeting } from './draft-form';
import type { ListPage } from './list-pages';
import { RecurrenceRows } from './recurrence-rows';
import { endsTooEarly, moveWallStart, pickerDate, toldAnew, wallClockOf, wallMinutesBetween } from './wall-clock';

export type DraftEditFieldsProps = {
  view: DraftEditView;
  form: DraftEditForm;
  notes: Notes<DraftEditForm>;
  patch: (change: Partial<DraftEditForm>) => void;
  host: { id: string; name: string };
  nameOf: (employeeId: string) => string;
  onOpen: (page: ListPage) => void;
};

const TITLES: Record<DraftEditView['kind'], string> = {
  meeting: '会议主题',
  schedule: '标题',
  task: '任务标题',
  task_request: '任务标题',
};

/** What can be changed of a draft of any kind. */
export function DraftEditFields(props: DraftEditFieldsProps) {
  const { view, form, notes, patch } = props;
  return (
    <>
      <Input
        required
        label={t(TITLES[view.kind])}
        returnKeyType="done"
        value={form.title}
        onChangeText={(text) => patch({ title: text })}
        {...notes.title}
      />
      {view.kind === 'meeting' && <MeetingFields {...props} />}
      {view.kind === 'schedule' && <ScheduleFields {...props} />}
      {(view.kind === 'task' || view.kind === 'task_request') && <TaskFields {...props} />}
    </>
  );
}

/** People whom the assistant was told of, and whom nobody knows here. */
const unresolvedText = ({ unresolved }: DraftEditView): string | null =>
  unresolved.length ? t('找不到「{names}」，请重新选择', { names: unresolved.join(t('、')) }) : null;

function MeetingFields({ view, form, notes, patch, host, nameOf, onOpen }: DraftEditFieldsProps) {
  const { participantDepartments: departments } = form;
  const { startAt, endAt } = form.times;
  const [start, end] = [pickerDate(startAt), pickerDate(endAt)];
  const isOnline = isOnlineMeeting(form, view);
  return (
    <>
      <View style={styles.block}>
        <Panel>
          <StartField form={form} patch={patch} />
          <SelectField
            row="form"
            label={t('时长')}
            value={durationLabel(wallMinutesBetween(startAt, endAt))}
            onPress={() => onOpen('duration')}
          />
        </Panel>
        {start && end && <EndsAt start={start} end={end} />}
      </View>
      {view.operation === 'create' && (
        <>
          <Field label={t('会议形式')}>
            <Segmented
              look="wide"
              label={t('会议形式')}
              options={MeetingMode.options.map((value) => ({ value, label: t(MEETING_MODE_LABELS[value]) }))}
              value={form.mode}
              onChange={(mode) => patch({ mode })}
            />
          </Field>
          <Recurrence form={form} patch={patch} onOpen={onOpen} />
        </>
      )}
      <ParticipantsField
        hostId={host.id}
        hostName={host.name}
        participantIds={form.participantIds}
        nameOf={nameOf}
        hint={unresolvedText(view)}
        onPick={() => onOpen('people')}
      />
      {view.departmentOptions.length + departments.length > 0 && (
        <Panel>
          <SelectField
            row="form"
            label={t('参会部门')}
            value={departments.length ? departments.join(t('、')) : null}
            placeholder={t('选择部门')}
            onPress={() => onOpen('departments')}
          />
        </Panel>
      )}
      {!isOnline && <LocationField form={form} notes={notes} patch={patch} />}
      <Input
        label={t('会议链接')}
        hint={isOnline ? t('留空则使用 Velmora 会议；填写链接则改为外部链接') : undefined}
        keyboardType="url"
        autoCapitalize="none"
        autoCorrect={false}
        value={form.meetingUrl}
        onChangeText={(meetingUrl) => patch({ meetingUrl })}
        {...notes.meetingUrl}
      />
      <LongText label={t('会议说明')} name="agenda" form={form} notes={notes} patch={patch} />
    </>
  );
}

function ScheduleFields({ view, form, notes, patch, onOpen }: DraftEditFieldsProps) {
  const { allDay, times } = form;
  const { startAt, endAt } = times;
  const end = pickerDate(endAt, allDay);
  const isBackwards = endsTooEarly(startAt, endAt);
  return (
    <>
      <View style={styles.block}>
        <Panel>
          <StartField form={form} patch={patch} />
          <DateField
            label={t('结束时间')}
            mode="datetime"
            value={end}
            invalid={!end || isBackwards}
            onChange={(date) => date && patch({ times: { startAt, endAt: wallClockOf(date, allDay) } })}
          />
          <SwitchRow
            label={t('全天日程')}
            value={allDay}
            onChange={(on) =>
              patch({ allDay: on, times: { startAt: toldAnew(startAt, on), endAt: toldAnew(endAt, on) } })
            }
          />
        </Panel>
        {isBackwards && (
          <Text variant="label" tone="danger">
            {t('结束时间必须晚于开始时间')}
          </Text>
        )}
      </View>
      {view.operation === 'create' && <Recurrence form={form} patch={patch} onOpen={onOpen} />}
      <LocationField form={form} notes={notes} patch={patch} />
      <LongText label={t('说明')} name="description" form={form} notes={notes} patch={patch} />
    </>
  );
}

function TaskFields({ view, form, notes, patch, nameOf, onOpen }: DraftEditFieldsProps) {
  const { plannedEndAt, assigneeId, requiresAcceptance } = form;
  const isRequest = view.kind === 'task_request';
  const assigneeName = useChosenName(assigneeId, assigneeId ? nameOf(assigneeId) : null);
  const end = pickerDate(plannedEndAt);
  const unresolved = unresolvedText(view);
  return (
    <>
      {isRequest && (
        <View style={styles.block}>
          <Panel>
            <SelectField
              row="form"
              invalid={!assigneeId}
              label={t('负责人')}
              value={assigneeName}
              placeholder={t('请选择负责人')}
              onPress={() => onOpen('assignee')}
            />
          </Panel>
          {unresolved && (
            <Text variant="label" tone="tertiary">
              {unresolved}
            </Text>
          )}
        </View>
      )}
      <Panel>
        <DateField
          label={t('计划结束')}
          mode="datetime"
          value={end}
          invalid={!end}
          onChange={(date) => date && patch({ plannedEndAt: wallClockOf(date) })}
        />
        {isRequest && (
          <SwitchRow
            label={t('需要验收')}
            description={t('完成后由我验收')}
            value={requiresAcceptance}
            onChange={(on) => patch({ requiresAcceptance: on })}
          />
        )}
      </Panel>
      <Field label={t('优先级')}>
        <Segmented
          look="boxes"
          label={t('优先级')}
          options={TaskPriority.options.map((value) => ({ value, label: t(TASK_PRIORITY_LABELS[value]) }))}
          value={form.priority}
          onChange={(priority) => patch({ priority })}
        />
      </Field>
      <LongText label={t('完成标准')} name="completionCriteria" form={form} notes={notes} patch={patch} />
      <LongText label={t('任务内容')} name="description" form={form} notes={notes} patch={patch} />
    </>
  );
}

type FieldProps = Pick<DraftEditFieldsProps, 'form' | 'patch'>;
type LimitedProps = FieldProps & Pick<DraftEditFieldsProps, 'notes'>;

/** The end moves with the start. */
function StartField({ form: { times, allDay }, patch }: FieldProps) {
  const { startAt, endAt } = times;
  const start = pickerDate(startAt, allDay);
  return (
    <DateField
      label={t('开始时间')}
      mode="datetime"
      value={start}
      invalid={!start}
      onChange={(date) => date && patch({ times: moveWallStart(startAt, endAt, wallClockOf(date, allDay)) })}
    />
  );
}

const Recurrence = ({ form, patch, onOpen }: FieldProps & Pick<DraftEditFieldsProps, 'onOpen'>) => (
  <RecurrenceRows
    value={form.recurrence}
    start={pickerDate(form.times.startAt, form.allDay)}
    onChange={(recurrence) => patch({ recurrence })}
    onOpen={onOpen}
  />
);

const LocationField = ({ form, notes, patch }: LimitedProps) => (
  <Input label={t('地点')} value={form.location} onChangeText={(location) => patch({ location })} {...notes.location} />
);

type LongTextProps = LimitedProps & {
  label: string;
  name: 'agenda' | 'description' | 'completionCriteria';
};

const LongText = ({ label, name, form, notes, patch }: LongTextProps) => (
  <Input multiline label={label} value={form[name]} onChangeText={(text) => patch({ [name]: text })} {...notes[name]} />
);

const styles = StyleSheet.create({ block: { gap: space.s } });
