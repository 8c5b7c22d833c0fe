import { z } from 'zod';
import { detail } from './detail';
import { listOf } from './list-of';
import { MEETING_LIMITS, MeetingMode, MOST_PARTICIPANTS } from './meetings';
import { filledText, trimmedText, uuid } from './primitives';
import { RecurrenceRule } from './schedules';
import { TASK_DESCRIPTION_MAX, TaskCriteriaText, TaskPriority } from './tasks';

/** The objects whose drafts may be edited before they are confirmed. */
export const DRAFT_EDIT_KINDS = ['schedule', 'meeting', 'task', 'task_request'] as const;
export const DraftEditKind = z.enum(DRAFT_EDIT_KINDS);
export type DraftEditKind = z.infer<typeof DraftEditKind>;

/** What the clock shows, without zone or seconds: "2025-03-01T09:30". Only the form counts, not the calendar. */
export const DraftWallClock = z.string().regex(/^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}$/, '时间格式不正确');
export type DraftWallClock = z.infer<typeof DraftWallClock>;

/** The title of any draft. */
export const DRAFT_TITLE_MAX = 60;

/** Every value that some draft lets people edit; each kind has its own few. */
export const DraftEditValues = z
  .object({
    title: filledText(DRAFT_TITLE_MAX, '请输入标题', `标题不超过 ${DRAFT_TITLE_MAX} 个字符`),
    startAt: DraftWallClock,
    endAt: DraftWallClock,
    allDay: z.boolean(),
    location: trimmedText(MEETING_LIMITS.location, `地点不超过 ${MEETING_LIMITS.location} 个字符`),
    description: trimmedText(TASK_DESCRIPTION_MAX, `说明不超过 ${TASK_DESCRIPTION_MAX} 个字符`),
    agenda: trimmedText(MEETING_LIMITS.agenda, `议程不超过 ${MEETING_LIMITS.agenda} 个字符`),
    meetingUrl: trimmedText(MEETING_LIMITS.meetingUrl, `会议链接不超过 ${MEETING_LIMITS.meetingUrl} 个字符`),
    mode: MeetingMode,
    participantIds: z.array(uuid()).max(MOST_PARTICIPANTS, '参会人最多 100 位'),
    /** Names of the departments invited as a whole. */
    participantDepartments: z.array(filledText(100)).max(50),
    /** Null for no repetition. */
    recurrence: RecurrenceRule.nullable(),
    priority: TaskPriority,
    plannedEndAt: DraftWallClock,
    completionCriteria: TaskCriteriaText,
    assigneeId: uuid(),
    requiresAcceptance: z.boolean(),
  })
  .partial();
export type DraftEditValues = z.infer<typeof DraftEditValues>;

const text = detail(z.string());

/**
 * The values as the site keeps them. The limits above are for what is sent: a draft whose title is empty or too long
 * must open, or nobody could mend it.
 */
const KeptValues = z.object({
  title: text,
  startAt: text,
  endAt: text,
  allDay: detail(z.boolean()),
  location: text,
  description: text,
  agenda: text,
  meetingUrl: text,
  mode: detail(MeetingMode),
  participantIds: detail(listOf(z.string())),
  participantDepartments: detail(listOf(z.string())),
  // Handed back whole when nobody changes it, also when this app doesn't know it.
  recurrence: detail(z.looseObject({ freq: z.string() }).transform((rule) => rule as RecurrenceRule)),
  priority: detail(TaskPriority),
  plannedEndAt: text,
  completionCriteria: text,
  assigneeId: text,
  requiresAcceptance: detail(z.boolean()),
});

/** A draft as its editor opens it. */
export const DraftEditView = z.object({
  kind: DraftEditKind,
  operation: z.enum(['create', 'modify']),
  revision: z.string(),
  values: KeptValues,
  /** The departments that a meeting may invite. */
  departmentOptions: listOf(z.string()).catch([]),
  /** Names in the draft that belong to nobody in the directory. */
  unresolved: listOf(z.string()).catch([]),
});
export type DraftEditView = z.infer<typeof DraftEditView>;

export const SaveDraftEditInput = z.object({
  /** The draft's own revision, a text unlike the numbers of work objects. */
  revision: filledText(64),
  values: DraftEditValues,
});
export type SaveDraftEditInput = z.infer<typeof SaveDraftEditInput>;

/** A new object may be edited in every kind that has an editor, a changed one only where it takes up time. */
export function draftEditable(draft: { status: string; operation: string; objectType: string }): boolean {
  if (draft.status !== 'draft') return false;
  if (draft.operation === 'create') return DRAFT_EDIT_KINDS.some((kind) => kind === draft.objectType);
  return draft.operation === 'modify' && (draft.objectType === 'schedule' || draft.objectType === 'meeting');
}
