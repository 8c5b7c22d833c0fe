import { z } from 'zod';
import { detail, flag, orNull, text, textOrNull } from './detail';
import { filledText, uuid } from './primitives';
import { TaskPriority } from './tasks';
import { milliseconds } from './units';

/** The names of meetings' media rooms begin with it. */
export const MEETING_ROOM_NAME_PREFIX = 'm_';

/** The attributes that a participant carries in the media room. */
export const MEETING_ROOM_ATTRIBUTES = {
  host: 'vl.host',
  sharedAccount: 'vl.sharedAccount',
  multiVoice: 'vl.multiVoice',
  client: 'vl.client',
} as const;

export const MeetingRoomTokenInput = z.object({
  /** Several people take part through this one device. */
  sharedAccount: z.boolean().default(false),
  client: z.enum(['web', 'desktop', 'ios', 'android']).default('web'),
});
export type MeetingRoomTokenInput = z.infer<typeof MeetingRoomTokenInput>;

export const MeetingRoomTokenDto = z.object({
  url: z.string(),
  token: z.string(),
  roomName: z.string(),
  /** `identity` is the employee's id. */
  participant: z.object({ identity: z.string(), isHost: z.boolean(), sharedAccount: z.boolean() }),
  expiresAt: z.string(),
});
export type MeetingRoomTokenDto = z.infer<typeof MeetingRoomTokenDto>;

export const MeetingAttendeeDto = z.object({
  id: z.string(),
  employeeId: z.string(),
  name: z.string(),
  client: z.string().nullable(),
  joinedAt: z.string(),
  /** Null while the attendee is in the room. */
  leftAt: z.string().nullable(),
  sharedAccount: z.boolean(),
  multiVoiceDetected: z.boolean(),
  /** Null until the host has answered. */
  multiVoiceConfirmed: z.boolean().nullable(),
});
export type MeetingAttendeeDto = z.infer<typeof MeetingAttendeeDto>;

/** The host's answer to whether several people speak through one attendee's device. */
export const MultiVoiceConfirmInput = z.object({ confirmed: z.boolean() });
export type MultiVoiceConfirmInput = z.infer<typeof MultiVoiceConfirmInput>;

/** One stored line of a transcript; `seq` orders the lines, live ones included. */
export const TranscriptSegmentDto = z.object({
  id: z.string(),
  seq: z.number(),
  speaker: textOrNull,
  speakerEmployeeId: textOrNull,
  text: z.string(),
  startMs: orNull(milliseconds),
  endMs: orNull(milliseconds),
  /** Taken live, given to its speaker afterwards, or fetched from the meeting's vendor. */
  source: z.enum(['live', 'diarized', 'provider']).catch('live'),
  multiVoice: flag,
  createdAt: text,
});
export type TranscriptSegmentDto = z.infer<typeof TranscriptSegmentDto>;

export const UpdateTranscriptSegmentInput = z.object({ text: filledText(4000) });
export type UpdateTranscriptSegmentInput = z.infer<typeof UpdateTranscriptSegmentInput>;

export const RenameTranscriptSpeakerInput = z.object({ from: filledText(40), to: filledText(40) });
export type RenameTranscriptSpeakerInput = z.infer<typeof RenameTranscriptSpeakerInput>;

const section = z
  .string()
  .nullish()
  .transform((text) => text ?? '');

export const MinutesContent = z.object({
  summary: section,
  decisions: section,
  actionItems: section,
  risks: section,
  nextSteps: section,
  notes: section,
});
export type MinutesContent = z.infer<typeof MinutesContent>;

/** The sections of the minutes as they are shown and edited. */
export const MINUTES_SECTIONS: readonly { key: keyof MinutesContent; label: string }[] = [
  { key: 'summary', label: '会议概要' },
  { key: 'decisions', label: '关键决议' },
  { key: 'actionItems', label: '行动项' },
  { key: 'risks', label: '风险与问题' },
  { key: 'nextSteps', label: '下一步计划' },
  { key: 'notes', label: '补充说明' },
];

/** A task proposed from the minutes, which the host edits before it is made. */
export const MeetingTaskDraft = z.object({
  /** Tells the drafts of one list apart. */
  key: z.string(),
  title: z.string().max(120).default(''),
  description: z.string().max(2000).default(''),
  completionCriteria: z.string().max(500).default(''),
  plannedStartAt: z.string().nullable().default(null),
  plannedEndAt: z.string().nullable().default(null),
  assigneeEmployeeId: uuid().nullable().default(null),
  priority: TaskPriority.default('medium'),
  requiresAcceptance: z.boolean().default(false),
  /** The passage of the minutes that asks for the task. */
  sourceQuote: z.string().max(500).nullable().default(null),
});
export type MeetingTaskDraft = z.infer<typeof MeetingTaskDraft>;

const taskDrafts = z.array(MeetingTaskDraft).max(50);

export const SaveMeetingTaskDraftsInput = z.object({ drafts: taskDrafts });
export type SaveMeetingTaskDraftsInput = z.infer<typeof SaveMeetingTaskDraftsInput>;

export const ConfirmMeetingTasksInput = z.object({ drafts: taskDrafts.min(1) });
export type ConfirmMeetingTasksInput = z.infer<typeof ConfirmMeetingTasksInput>;

/**
 * A draft as the site keeps it, without the limits on what is sent: a list is saved as a whole, so that a draft that
 * couldn't be read would be deleted.
 */
const KeptTaskDraft: z.ZodType<MeetingTaskDraft> = z.object({
  key: z.string(),
  title: text,
  description: text,
  completionCriteria: text,
  plannedStartAt: textOrNull,
  plannedEndAt: textOrNull,
  assigneeEmployeeId: textOrNull,
  priority: TaskPriority.catch('medium'),
  requiresAcceptance: flag,
  sourceQuote: textOrNull,
});
export const MeetingTaskDrafts = z.array(KeptTaskDraft);

export const MinutesDto = z.object({
  meetingId: z.string(),
  content: MinutesContent,
  transcript: textOrNull,
  publishedAt: textOrNull,
  publishedContent: orNull(MinutesContent),
  /** Null until drafts were made; left out when this app can't read them. */
  taskDrafts: detail(MeetingTaskDrafts.nullable().default(null)),
  tasksGeneratedAt: textOrNull,
});
export type MinutesDto = z.infer<typeof MinutesDto>;

export const SaveMinutesInput = z.object({ content: MinutesContent, transcript: z.string().max(200_000).optional() });
export type SaveMinutesInput = z.infer<typeof SaveMinutesInput>;

/** A task made from a meeting. */
export const MeetingTaskRow = z.object({
  id: z.string(),
  title: text,
  assigneeName: text,
  plannedEndAt: textOrNull,
  /** One of `TaskStatusEnum`, or one that a newer site added. */
  status: text,
  priority: TaskPriority.catch('medium'),
  requiresAcceptance: flag,
});
export type MeetingTaskRow = z.infer<typeof MeetingTaskRow>;
