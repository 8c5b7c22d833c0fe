import { z } from 'zod';
import { count, flag, orNull, text, textOrNull } from './detail';
import { actionId, filledText, readableTime, trimmedText, zonedDateTime } from './primitives';
import { WriteEnvelope } from './write';

export const RecurrenceFreq = z.enum(['daily', 'weekly', 'biweekly', 'monthly']);
export type RecurrenceFreq = z.infer<typeof RecurrenceFreq>;

/** How a schedule item or a meeting repeats. */
export const RecurrenceRule = z.object({
  freq: RecurrenceFreq,
  /** 1 is Monday, 7 is Sunday. */
  weekdays: z.array(z.int().min(1).max(7)).min(1).max(7).optional(),
  monthday: z.int().min(1).max(31).optional(),
  /** The last day: its first ten characters are the day key, which is all that this app sends. */
  until: z.string().trim().min(10).max(40).optional(),
  count: z.int().min(1).max(100).optional(),
});
export type RecurrenceRule = z.infer<typeof RecurrenceRule>;

/** Which occurrences a change to one of them reaches. */
export const RecurrenceScope = z.enum(['this', 'following', 'all']);
export type RecurrenceScope = z.infer<typeof RecurrenceScope>;

export const RECURRENCE_SCOPE_LABELS: Record<RecurrenceScope, string> = {
  this: '仅这一次',
  following: '这次及以后',
  all: '全部',
};

/** The answer to creating a repeating schedule item or meeting. */
export const CreateSeriesResult = z.object({
  id: z.string(),
  seriesId: z.string(),
  created: z.int(),
  /** Occurrences that existed already. */
  skipped: z.int(),
  label: z.string(),
});
export type CreateSeriesResult = z.infer<typeof CreateSeriesResult>;

/** An item of the calendar: one's own, or the calendar's copy of a meeting or an approval. */
export const ScheduleDto = z.object({
  id: z.string(),
  title: text,
  description: textOrNull,
  startAt: readableTime(),
  endAt: readableTime(),
  allDay: flag,
  location: textOrNull,
  /** "active", "cancelled", or one that a newer site added. */
  status: text,
  revision: count,
  /** What it is a copy of, such as "meeting" or "approval"; "personal" is one's own. */
  source: text,
  sourceMeetingId: textOrNull,
  sourceApprovalId: textOrNull,
  remindAt: textOrNull,
  cancelReason: textOrNull,
  meetingPeopleCount: orNull(z.number()),
  seriesId: textOrNull,
  // The label tells also of a repetition that this app doesn't know.
  recurrence: orNull(RecurrenceRule),
  recurrenceLabel: textOrNull,
  createdAt: text,
  updatedAt: text,
});
export type ScheduleDto = z.infer<typeof ScheduleDto>;

/** The most characters of each text. */
export const SCHEDULE_LIMITS = { title: 60, location: 200, description: 2000 };

const title = filledText(SCHEDULE_LIMITS.title, '请输入日程标题');

export const CreateScheduleInput = z.object({
  title,
  description: trimmedText(SCHEDULE_LIMITS.description).optional(),
  startAt: zonedDateTime(),
  endAt: zonedDateTime(),
  allDay: z.boolean().default(false),
  location: trimmedText(SCHEDULE_LIMITS.location).optional(),
  recurrence: RecurrenceRule.optional(),
  remindAt: zonedDateTime().nullish(),
  actionId: actionId(),
});
export type CreateScheduleInput = z.infer<typeof CreateScheduleInput>;

/** How an item repeats is settled when it is created. */
export const UpdateScheduleInput = WriteEnvelope.extend({
  title: title.optional(),
  description: trimmedText(SCHEDULE_LIMITS.description).optional(),
  startAt: zonedDateTime().optional(),
  endAt: zonedDateTime().optional(),
  allDay: z.boolean().optional(),
  location: trimmedText(SCHEDULE_LIMITS.location).optional(),
  scope: RecurrenceScope.optional(),
  remindAt: zonedDateTime().nullish(),
});
export type UpdateScheduleInput = z.infer<typeof UpdateScheduleInput>;

export const CancelScheduleInput = WriteEnvelope.extend({
  reason: trimmedText(500).optional(),
  scope: RecurrenceScope.optional(),
});
export type CancelScheduleInput = z.infer<typeof CancelScheduleInput>;
