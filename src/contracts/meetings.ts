import { z } from 'zod';
import { count, flag, orNull, text, textOrNull } from './detail';
import { listOf } from './list-of';
import { actionId, filledText, trimmedText, uuid, zonedDateTime } from './primitives';
import { RecurrenceRule, RecurrenceScope } from './schedules';
import { WriteEnvelope } from './write';

export const MeetingStatusEnum = z.enum(['scheduled', 'in_progress', 'completed', 'cancelled']);
export type MeetingStatusEnum = z.infer<typeof MeetingStatusEnum>;

export const MEETING_STATUS_LABELS: Record<MeetingStatusEnum, string> = {
  scheduled: '待开始',
  in_progress: '进行中',
  completed: '已完成',
  cancelled: '已取消',
};

export const InvitationStatusEnum = z.enum(['pending', 'feedback_pending_host', 'accepted', 'removed', 'cancelled']);
export type InvitationStatusEnum = z.infer<typeof InvitationStatusEnum>;

export const INVITATION_STATUS_LABELS: Record<InvitationStatusEnum, string> = {
  pending: '待确认',
  feedback_pending_host: '已反馈',
  accepted: '已确认',
  removed: '已移除',
  cancelled: '已取消',
};

export const MeetingMode = z.enum(['offline', 'online']);
export type MeetingMode = z.infer<typeof MeetingMode>;

export const MEETING_MODE_LABELS: Record<MeetingMode, string> = { offline: '线下', online: '线上' };

/** Where an online meeting is held: the platform's own room, a connected vendor, or an address given by its creator. */
export const MeetingProvider = z.enum(['velmora', 'zoom', 'tencent_meeting', 'link']);
export type MeetingProvider = z.infer<typeof MeetingProvider>;

export const MEETING_PROVIDER_NAMES: Record<MeetingProvider, string> = {
  velmora: 'Velmora 会议',
  zoom: 'Zoom',
  tencent_meeting: '腾讯会议',
  link: '外部链接',
};

/** The vendors at which people connect accounts of their own. */
export const MeetingProviderKey = z.enum(['zoom', 'tencent_meeting']);
export type MeetingProviderKey = z.infer<typeof MeetingProviderKey>;

export const MEETING_PROVIDER_LABELS: Record<MeetingProviderKey, string> = {
  zoom: 'Zoom',
  tencent_meeting: '腾讯会议',
};

export const MeetingRecordingStatus = z.enum(['idle', 'recording', 'paused', 'stopped']);
export type MeetingRecordingStatus = z.infer<typeof MeetingRecordingStatus>;

export const MeetingTranscriptStatus = z.enum(['none', 'live', 'queued', 'processing', 'ready', 'failed']);
export type MeetingTranscriptStatus = z.infer<typeof MeetingTranscriptStatus>;

/** How far the AI is with drafting the minutes. */
export const MinutesGenStatus = z.enum(['none', 'pending', 'generating', 'done', 'failed']);
export type MinutesGenStatus = z.infer<typeof MinutesGenStatus>;

/** One invitation of a meeting; its `revision` is its own, not the meeting's. */
export const MeetingParticipant = z.object({
  invitationId: z.string(),
  employeeId: z.string(),
  name: text,
  /** One of `InvitationStatusEnum`, or one that a newer site added. */
  status: text,
  revision: count,
  feedback: textOrNull,
});
export type MeetingParticipant = z.infer<typeof MeetingParticipant>;

export const MeetingDto = z.object({
  id: z.string(),
  title: text,
  agenda: textOrNull,
  startAt: z.string(),
  endAt: z.string(),
  startedAt: textOrNull,
  overdue: flag,
  location: textOrNull,
  meetingUrl: textOrNull,
  /** One of `MeetingStatusEnum`, or one that a newer site added. */
  status: text,
  revision: count,
  hostId: text,
  hostName: text,
  /** Whether the viewer is the host. */
  isHost: flag,
  participants: listOf(MeetingParticipant).catch([]),
  myInvitation: orNull(MeetingParticipant),
  minutesStatus: z.enum(['none', 'draft', 'published']).catch('none'),
  mode: MeetingMode.catch('online'),
  /** One of `MeetingProvider`, or one that a newer site added. */
  provider: textOrNull,
  /** The platform's own room: whether it is open, and how many are in it. */
  room: orNull(z.object({ live: flag, participantCount: count })),
  recordingStatus: MeetingRecordingStatus.catch('idle'),
  recordedSeconds: count,
  transcriptStatus: MeetingTranscriptStatus.catch('none'),
  minutesGenStatus: MinutesGenStatus.catch('none'),
  cancelReason: textOrNull,
  seriesId: textOrNull,
  // The label tells also of a repetition that this app doesn't know.
  recurrence: orNull(RecurrenceRule),
  recurrenceLabel: textOrNull,
  createdAt: text,
});
export type MeetingDto = z.infer<typeof MeetingDto>;

/** The most characters of each text. */
export const MEETING_LIMITS = { title: 60, agenda: 4000, location: 200, meetingUrl: 500 };

const title = filledText(MEETING_LIMITS.title, '请输入会议主题');
/** The most people that can be invited. */
export const MOST_PARTICIPANTS = 100;

const participantIds = z.array(uuid()).max(MOST_PARTICIPANTS);

export const CreateMeetingInput = z.object({
  title,
  agenda: trimmedText(MEETING_LIMITS.agenda).optional(),
  startAt: zonedDateTime(),
  endAt: zonedDateTime(),
  location: trimmedText(MEETING_LIMITS.location).optional(),
  meetingUrl: trimmedText(MEETING_LIMITS.meetingUrl).optional(),
  mode: MeetingMode.default('offline'),
  provider: MeetingProvider.optional(),
  participantIds: participantIds.default([]),
  recurrence: RecurrenceRule.optional(),
  actionId: actionId(),
});
export type CreateMeetingInput = z.infer<typeof CreateMeetingInput>;

/** Mode, provider and repetition are settled when a meeting is created. */
export const UpdateMeetingInput = WriteEnvelope.extend({
  title: title.optional(),
  agenda: trimmedText(MEETING_LIMITS.agenda).optional(),
  startAt: zonedDateTime().optional(),
  endAt: zonedDateTime().optional(),
  location: trimmedText(MEETING_LIMITS.location).optional(),
  meetingUrl: trimmedText(MEETING_LIMITS.meetingUrl).optional(),
  /** The whole new list. */
  participantIds: participantIds.optional(),
  scope: RecurrenceScope.optional(),
});
export type UpdateMeetingInput = z.infer<typeof UpdateMeetingInput>;

export const MeetingActionInput = WriteEnvelope.extend({
  action: z.enum(['start', 'complete', 'cancel']),
  reason: trimmedText(500).optional(),
  scope: RecurrenceScope.optional(),
});
export type MeetingActionInput = z.infer<typeof MeetingActionInput>;

/** The invitee's answer, given on the revision of the invitation. */
export const InvitationActionInput = WriteEnvelope.extend({
  action: z.enum(['accept', 'feedback']),
  feedback: trimmedText(1000).optional(),
});
export type InvitationActionInput = z.infer<typeof InvitationActionInput>;

/** The viewer's account at one vendor; only a connected one can hold meetings. */
export const MeetingAccountDto = z.object({
  provider: MeetingProviderKey,
  available: flag,
  configured: flag,
  connected: flag,
  isDefault: flag,
  externalEmail: textOrNull,
  connectedAt: textOrNull,
});
export type MeetingAccountDto = z.infer<typeof MeetingAccountDto>;
