import { z } from 'zod';
import { count, flag, orNull, text, textOrNull } from './detail';
import { listOf } from './list-of';
import { uuid } from './primitives';
import { milliseconds } from './units';

export const CallStatus = z.enum(['ringing', 'ongoing', 'ended', 'missed', 'declined', 'cancelled', 'busy', 'failed']);
export type CallStatus = z.infer<typeof CallStatus>;

/** The statuses of a call that is over. */
export const CALL_TERMINAL_STATUSES: readonly CallStatus[] = [
  'ended',
  'missed',
  'declined',
  'cancelled',
  'busy',
  'failed',
];

/** Begins the name of every call's media room. */
export const CALL_ROOM_NAME_PREFIX = 'c_';

export const CallClient = z.enum(['web', 'desktop', 'ios', 'android']);
export type CallClient = z.infer<typeof CallClient>;

export const CallMode = z.enum(['direct', 'group']);
export type CallMode = z.infer<typeof CallMode>;

export const CallTranscriptStatus = z.enum(['none', 'live', 'ready']);
export type CallTranscriptStatus = z.infer<typeof CallTranscriptStatus>;

export const CallFollowUpStatus = z.enum(['none', 'pending', 'done', 'skipped', 'failed']);
export type CallFollowUpStatus = z.infer<typeof CallFollowUpStatus>;

export const CallPartyDto = z.object({ employeeId: z.string(), name: text });
export type CallPartyDto = z.infer<typeof CallPartyDto>;

/** A member of a group call, in it or not. */
export const CallParticipantDto = z.object({
  employeeId: z.string(),
  name: text,
  inCall: flag,
  joinedAt: textOrNull,
  /** How many follow-up cards were made for this member. */
  followUps: count,
});
export type CallParticipantDto = z.infer<typeof CallParticipantDto>;

export const CallDto = z.object({
  id: z.string(),
  mode: CallMode,
  conversationId: textOrNull,
  conversationName: textOrNull,
  caller: CallPartyDto,
  /** Null in a group call, whose members are `participants`. */
  callee: orNull(CallPartyDto),
  status: CallStatus,
  createdAt: text,
  answeredAt: textOrNull,
  endedAt: textOrNull,
  durationSeconds: count,
  endedBy: textOrNull,
  // A call must ring whatever a newer site makes of its words.
  transcriptStatus: CallTranscriptStatus.catch('none'),
  summary: textOrNull,
  followUpStatus: CallFollowUpStatus.catch('none'),
  followUpCards: z.object({ caller: count, callee: count }).catch({ caller: 0, callee: 0 }),
  participants: listOf(CallParticipantDto).catch([]),
});
export type CallDto = z.infer<typeof CallDto>;

const client = CallClient.default('web');

export const StartCallInput = z.object({ calleeId: uuid(), conversationId: uuid().optional(), client });
export type StartCallInput = z.infer<typeof StartCallInput>;

export const StartGroupCallInput = z.object({ conversationId: uuid(), client });
export type StartGroupCallInput = z.infer<typeof StartGroupCallInput>;

/** Also joins a group call, and asks for fresh access to the room. */
export const AnswerCallInput = z.object({ client });
export type AnswerCallInput = z.infer<typeof AnswerCallInput>;

/** Access to a call's media room. */
export const CallRoomDto = z.object({
  url: z.string(),
  token: z.string(),
  roomName: z.string(),
  expiresAt: z.string(),
});
export type CallRoomDto = z.infer<typeof CallRoomDto>;

export const CallJoinDto = z.object({ call: CallDto, room: CallRoomDto });
export type CallJoinDto = z.infer<typeof CallJoinDto>;

export const CallTranscriptSegmentDto = z.object({
  seq: z.number(),
  speakerEmployeeId: textOrNull,
  speaker: textOrNull,
  text: z.string(),
  startMs: orNull(milliseconds),
  endMs: orNull(milliseconds),
  /** Several voices were heard in it, so that the speaker is uncertain. */
  multiVoice: flag,
});
export type CallTranscriptSegmentDto = z.infer<typeof CallTranscriptSegmentDto>;

export const CallTranscriptDto = z.object({ call: CallDto, segments: listOf(CallTranscriptSegmentDto) });
export type CallTranscriptDto = z.infer<typeof CallTranscriptDto>;

/** The content of the message that a call leaves in its conversation. */
export const CallRecordContent = z.object({
  kind: z.literal('call'),
  callId: z.string(),
  mode: CallMode.optional(),
  status: CallStatus,
  callerId: z.string(),
  calleeId: z.string().nullable(),
  durationSeconds: z.number(),
  hasTranscript: z.boolean(),
  participantCount: z.int().optional(),
});
export type CallRecordContent = z.infer<typeof CallRecordContent>;
