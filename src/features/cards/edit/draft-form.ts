import { DRAFT_TITLE_MAX, type DraftEditValues, type DraftEditView, type SaveDraftEditInput } from '@/contracts/drafts';
import { MEETING_LIMITS } from '@/contracts/meetings';
import type { RecurrenceRule } from '@/contracts/schedules';
import { TASK_CRITERIA_MAX, TASK_DESCRIPTION_MAX } from '@/contracts/tasks';
import {
  EMPTY_RECURRENCE,
  isWeekly,
  type RecurrenceDraft,
  toRecurrenceRule,
} from '@/features/work/repetition/recurrence';
import { overLimit } from '@/ui';
import { pickerDate } from './wall-clock';

/** All that can be changed of some draft. What a kind doesn't show stays as it was loaded. */
export type DraftEditForm = Required<Omit<DraftEditValues, 'recurrence'>> & { recurrence: RecurrenceDraft };

const EMPTY_FORM: DraftEditForm = {
  title: '',
  startAt: '',
  endAt: '',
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

export function formFromView({ values }: DraftEditView): DraftEditForm {
  const given = Object.entries(values).filter(([, value]) => value !== undefined);
  return { ...EMPTY_FORM, ...Object.fromEntries(given), recurrence: recurrenceDraftOf(values.recurrence) };
}

/** A draft as it was read last, and what a person makes of it. */
export type DraftEdit = { view: DraftEditView; form: DraftEditForm };

export const beginEdit = (view: DraftEditView): DraftEdit => ({ view, form: formFromView(view) });

function changesOf({ view, form }: DraftEdit): Partial<DraftEditForm> {
  const loaded: Record<string, unknown> = formFromView(view);
  const isChanged = ([field, value]: [string, unknown]) => JSON.stringify(value) !== JSON.stringify(loaded[field]);
  return Object.fromEntries(Object.entries(form).filter(isChanged));
}

export const hasChanges = (edit: DraftEdit): boolean => Object.keys(changesOf(edit)).length > 0;

/** The draft has changed elsewhere: what the person left alone follows it, and what they changed stays. */
export function followDraft(edit: DraftEdit, latest: DraftEditView): DraftEdit {
  const changes = changesOf(edit);
  const { startAt, endAt } = edit.form;
  // One end of it alone could come to lie on the wrong side of the other.
  const time = 'startAt' in changes || 'endAt' in changes ? { startAt, endAt } : {};
  return { view: latest, form: { ...formFromView(latest), ...changes, ...time } };
}

function recurrenceDraftOf(rule: RecurrenceRule | undefined): RecurrenceDraft {
  if (!rule) return EMPTY_RECURRENCE;
  const { freq, weekdays = [], until = '' } = rule;
  return { freq, weekdays, until: until.slice(0, 10) };
}

const sorted = (days: readonly number[]): string => [...days].sort().join();

const isSame = (one: RecurrenceDraft, other: RecurrenceDraft): boolean =>
  one.freq === other.freq &&
  one.until === other.until &&
  (!isWeekly(one) || sorted(one.weekdays) === sorted(other.weekdays));

/** A repetition that nobody touched goes back whole. Of a changed one, what the form doesn't hold is kept if it fits. */
export function recurrenceToSend(
  draft: RecurrenceDraft,
  startAt: string,
  loaded: RecurrenceRule | undefined,
): RecurrenceRule | null {
  if (isSame(draft, recurrenceDraftOf(loaded))) return loaded ?? null;
  const rule = toRecurrenceRule(draft, pickerDate(startAt) ?? new Date(Number.NaN));
  if (!rule) return null;
  const { count, monthday } = loaded?.freq === rule.freq ? loaded : {};
  return { ...rule, ...(count && { count }), ...(monthday && rule.freq === 'monthly' && { monthday }) };
}

/** Its place is its link. */
export const isOnlineMeeting = ({ mode }: DraftEditForm, { kind, operation }: DraftEditView): boolean =>
  kind === 'meeting' && operation === 'create' && mode === 'online';

/** What the kind of draft is made of. How something repeats, and where it is held, is settled when it is created. */
export function valuesFromForm(form: DraftEditForm, view: DraftEditView): DraftEditValues {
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
  const { startAt, endAt, allDay, mode, participantIds, participantDepartments } = form;
  const recurrence = recurrenceToSend(form.recurrence, startAt, values.recurrence);
  const location = isOnlineMeeting(form, view) ? '' : form.location.trim();
  const event = { title, startAt, endAt, location, ...(isNew && { recurrence }) };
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

export const saveBody = (form: DraftEditForm, view: DraftEditView): SaveDraftEditInput => ({
  revision: view.revision,
  values: valuesFromForm(form, view),
});

/** Nothing would change any more: an earlier try has saved it, and only its answer was lost. */
export function isSaved({ form, view }: DraftEdit): boolean {
  const [wanted, saved] = [form, formFromView(view)].map((one) => JSON.stringify(valuesFromForm(one, view)));
  return wanted === saved;
}

export function canSaveDraftEdit(form: DraftEditForm, { kind }: DraftEditView): boolean {
  const { title, description, completionCriteria, agenda, location, meetingUrl } = form;
  if (!title.trim() || overLimit(title, DRAFT_TITLE_MAX)) return false;
  if (overLimit(description, TASK_DESCRIPTION_MAX) || overLimit(completionCriteria, TASK_CRITERIA_MAX)) return false;
  if (overLimit(agenda, MEETING_LIMITS.agenda)) return false;
  if (overLimit(location, MEETING_LIMITS.location) || overLimit(meetingUrl, MEETING_LIMITS.meetingUrl)) return false;
  if (kind === 'schedule' || kind === 'meeting') return Boolean(form.startAt && form.endAt);
  return Boolean(form.plannedEndAt && (kind === 'task' || form.assigneeId));
}
