import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import type { DraftEditView } from '@/contracts/drafts';
import { DurationList } from '@/features/work/form/meeting-time-fields';
import { MemberPicker } from '@/features/work/form/member-picker';
import { FREQ_OPTIONS } from '@/features/work/repetition/recurrence';
import { t } from '@/i18n/locale';
import { space } from '@/ui';
import { CheckList } from '@/ui/form';
import type { DraftEditForm } from './draft-form';
import { addWallMinutes, wallMinutesBetween } from './wall-clock';

/** What is chosen from a list on a page of its own. The titles are keys for `t`. */
export const LIST_TITLES = {
  duration: '时长',
  frequency: '重复',
  people: '选择参会人',
  departments: '参会部门',
  assignee: '负责人',
};
export type ListPage = keyof typeof LIST_TITLES;

/** On the others a press is the choice, and leads back. */
export const takesSeveral = (page: ListPage): boolean => page === 'people' || page === 'departments';

type ListProps = {
  view: DraftEditView;
  form: DraftEditForm;
  /** The form as it was when the list opened. */
  before: DraftEditForm;
  patch: (change: Partial<DraftEditForm>) => void;
  myId: string;
  onChosen: () => void;
};

const LISTS: Record<ListPage, (props: ListProps) => ReactNode> = {
  duration: Durations,
  frequency: Frequencies,
  people: People,
  departments: Departments,
  assignee: Assignees,
};

export function ListBody({ page, ...props }: ListProps & { page: ListPage }) {
  const List = LISTS[page];
  return <List {...props} />;
}

const Scrolling = ({ children }: { children: ReactNode }) => (
  <ScrollView contentContainerStyle={styles.page}>{children}</ScrollView>
);

function Durations({ form: { times }, patch, onChosen }: ListProps) {
  const { startAt, endAt } = times;
  const choose = (minutes: number) => {
    patch({ times: { startAt, endAt: addWallMinutes(startAt, minutes) } });
    onChosen();
  };
  return (
    <Scrolling>
      <DurationList minutes={wallMinutesBetween(startAt, endAt)} onSelect={choose} />
    </Scrolling>
  );
}

function Frequencies({ form: { recurrence }, patch, onChosen }: ListProps) {
  return (
    <Scrolling>
      <CheckList
        options={FREQ_OPTIONS.map(({ value, label }) => ({ value, label: t(label) }))}
        chosen={[recurrence.freq]}
        onPress={(freq) => {
          patch({ recurrence: { ...recurrence, freq } });
          onChosen();
        }}
      />
    </Scrolling>
  );
}

const toggled = (list: readonly string[], one: string): string[] =>
  list.includes(one) ? list.filter((other) => other !== one) : [...list, one];

function People({ form: { participantIds }, patch, myId }: ListProps) {
  return (
    <MemberPicker
      selected={participantIds}
      lockedIds={myId ? [myId] : []}
      onToggle={({ id }) => patch({ participantIds: toggled(participantIds, id) })}
    />
  );
}

function Departments({ view, form: { participantDepartments: chosen }, before, patch }: ListProps) {
  // A department that isn't offered any more can still be taken out.
  const names = [...new Set([...view.departmentOptions, ...before.participantDepartments])];
  return (
    <Scrolling>
      <CheckList
        role="checkbox"
        options={names.map((name) => ({ value: name, label: name }))}
        chosen={chosen}
        onPress={(name) => patch({ participantDepartments: toggled(chosen, name) })}
      />
    </Scrolling>
  );
}

function Assignees({ form: { assigneeId }, patch, myId, onChosen }: ListProps) {
  return (
    <MemberPicker
      single
      selected={[assigneeId]}
      hiddenId={myId}
      onToggle={({ id }) => {
        patch({ assigneeId: id });
        onChosen();
      }}
    />
  );
}

const styles = StyleSheet.create({ page: { padding: space.gutter } });
