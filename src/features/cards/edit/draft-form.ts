import { DRAFT_TITLE_MAX, type DraftEditValues, type DraftEditView, type SaveDraftEditInput } from '@/contracts/drafts';
import { MEETING_LIMITS, MOST_PARTICIPANTS } from '@/contracts/meetings';
import type { RecurrenceRule } from '@/contracts/schedules';
import { TASK_CRITERIA_MAX, TASK_DESCRIPTION_MAX } from '@/contracts/tasks';
import { isTooLong } from '@/core/form/notes';
import { isSame } from '@/core/is-same';
import { officeDaysAhead } from '@/features/work/days/whole-days';
import {
  daysLater,
  EMPTY_RECURRENCE,
  isWeekly,
  type RecurrenceDraft,
  toRecurrenceRule,
} from '@/features/work/repetition/recurrence';
import { pickerDate } from './wall-clock';

/** When something takes place. One end of it alone, changed elsewhere, could come to lie on the wrong side of the other. */
type Times = { startAt: string; endAt: string };

/** All that can be changed of some draft. What a kind doesn't show stays as it was loaded. */
export type DraftEditForm = Required<Omit<DraftEditValues, 'recurrence' | keyof Times>> & {
  recurrence: RecurrenceDraft;
  times: Times;
};

const EMPTY_FORM: DraftEditForm = {
  title: '',
  times: { startAt: '', endAt: '' },
  allDay: false,
  location: '',
  description: '',
  agenda: '',
  meetingUrl: '',
  mode: 'offline',
  participantIds: [],
  participantDepartments: [],
  recurrence: EMPTY_RECURRENCE,
  priority: 'medium',
  plannedEndAt: '',
  completionCriteria: '',
  assigneeId: '',
  requiresAcceptance: false,
};

/** A draft as the form shows it; an empty one until it has been read. */
export function formFromView(view: DraftEditView | null): DraftEditForm {
  const { recurrence: _, startAt = '', endAt = '', ...values } = view?.values ?? {};
  const given = Object.entries(values).filter(([, value]) => value !== undefined);
  const times = { startAt, endAt };
  return { ...EMPTY_FORM, ...Object.fromEntries(given), times, recurrence: recurrenceDraftOf(view?.values) };
}

type Begun = Pick<DraftEditValues, 'startAt' | 'allDay'>;

const startOf = ({ startAt = '', allDay }: Begun): Date => pickerDate(startAt, allDay) ?? new Date(Number.NaN);

/** How many days the site's calendar is ahead when it begins. */
const daysAhead = (begun: Begun): number => (begun.allDay ? 0 : officeDaysAhead(startOf(begun)));

function recurrenceDraftOf(values: DraftEditValues = {}): RecurrenceDraft {
  if (!values.recurrence) return EMPTY_RECURRENCE;
  const { freq, weekdays, until = '' } = values.recurrence;
  return { freq, ...daysLater({ weekdays, until: until.slice(0, 10) }, -daysAhead(values)) };
}

const sorted = (days: readonly number[]): string => [...days].sort().join();

const repeatAlike = (one: RecurrenceDraft, other: RecurrenceDraft): boolean =>
  one.freq === other.freq &&
  one.until === other.until &&
  (!isWeekly(one) || sorted(one.weekdays) === sorted(other.weekdays));

/**
 * A repetition that nobody touched goes back whole, unless its start has moved to where the site is on another day. Of a
 * changed one, what the form doesn't hold is kept if it fits.
 */
export function recurrenceToSend(draft: RecurrenceDraft, begun: Begun, values: DraftEditValues): RecurrenceRule | null {
  const loaded = values.recurrence;
  const isSameDay = daysAhead(begun) === daysAhead(values);
  if (isSameDay && repeatAlike(draft, recurrenceDraftOf(values))) return loaded ?? null;
  const rule = toRecurrenceRule(draft, startOf(begun), begun.allDay);
  if (!rule) return null;
  const { count, monthday } = loaded?.freq === rule.freq ? loaded : {};
  const keepsMonthday = monthday && isSameDay && rule.freq === 'monthly';
  return { ...rule, ...(count && { count }), ...(keepsMonthday && { monthday }) };
}

/** Its place is its link. */
export const isOnlineMeeting = ({ mode }: DraftEditForm, { kind, operation }: DraftEditView): boolean =>
  kind === 'meeting' && operation === 'create' && mode === 'online';

/** What the kind of draft is made of. How something repeats, and where it is held, is settled when it is created. */
function valuesFromForm(form: DraftEditForm, view: DraftEditView): DraftEditValues {
  const { kind, operation, values } = view;
  const title = form.title.trim();
  const isNew = operation === 'create';
  if (kind === 'task' || kind === 'task_request') {
    const { plannedEndAt, priority, assigneeId, requiresAcceptance } = form;
    return {
      title,
      plannedEndAt,
      priority,
      description: form.description.trim(),
      completionCriteria: form.completionCriteria.trim(),
      ...(kind === 'task_request' && { ...(assigneeId && { assigneeId }), requiresAcceptance }),
    };
  }
  const { times, allDay, mode, participantIds, participantDepartments } = form;
  const recurrence = recurrenceToSend(form.recurrence, { startAt: times.startAt, allDay }, values);
  const location = isOnlineMeeting(form, view) ? '' : form.location.trim();
  const event = { title, ...times, location, ...(isNew && { recurrence }) };
  if (kind === 'schedule') return { ...event, allDay, description: form.description.trim() };
  return {
    ...event,
    meetingUrl: form.meetingUrl.trim(),
    agenda: form.agenda.trim(),
    participantIds,
    participantDepartments,
    ...(isNew && { mode }),
  };
}

/** What is sent of a draft with such changes. */
export const saveBody = (changes: Partial<DraftEditForm>, view: DraftEditView): SaveDraftEditInput => ({
  revision: view.revision,
  values: valuesFromForm({ ...formFromView(view), ...changes }, view),
});

/** The draft shows these changes already: an earlier try has saved them, and only its answer was lost. */
export const isSaved = (changes: Partial<DraftEditForm>, view: DraftEditView): boolean =>
  isSame(saveBody(changes, view), saveBody({}, view));

export const DRAFT_LIMITS = {
  ...MEETING_LIMITS,
  title: DRAFT_TITLE_MAX,
  description: TASK_DESCRIPTION_MAX,
  completionCriteria: TASK_CRITERIA_MAX,
};

export function canSaveDraftEdit(form: DraftEditForm, view: DraftEditView): boolean {
  const { kind } = view;
  // What doesn't show is not sent either.
  const hasTooLong = isTooLong(valuesFromForm(form, view), DRAFT_LIMITS);
  if (!form.title.trim() || hasTooLong || form.participantIds.length > MOST_PARTICIPANTS) return false;
  if (kind === 'schedule' || kind === 'meeting') return Boolean(form.times.startAt && form.times.endAt);
  return Boolean(form.plannedEndAt && (kind === 'task' || form.assigneeId));
}
