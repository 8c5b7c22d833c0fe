import { z } from 'zod';
import { CallDto, CallTranscriptSegmentDto } from './calls';
import { detail, optionalText, textOrNull } from './detail';
import { LocalRunAssignedEvent, LocalRunCancelEvent, LocalRunResumeEvent, LocalRunRevokedEvent } from './local-runs';
import { ChatMessageDto, MessageGeneration } from './messages';
import { NotificationDto } from './notifications';
import { jsonObject } from './primitives';
import { ReminderDto } from './reminders';
import { RunEventDto, RunInputRequestDto, RunStatus } from './runs';
import { milliseconds } from './units';

/** Live dictation: `start` to `cancel` go to the site, `text` to `error` come from it. */
export const VOICE_EVENT = {
  start: 'voice.start',
  chunk: 'voice.chunk',
  stop: 'voice.stop',
  cancel: 'voice.cancel',
  text: 'voice.text',
  done: 'voice.done',
  error: 'voice.error',
} as const;
export const VOICE_LIVE_MAX_SECONDS = 300;

/** Recording of a meeting, all sent to the site. */
export const MREC_EVENT = {
  start: 'mrec.start',
  chunk: 'mrec.chunk',
  pause: 'mrec.pause',
  stop: 'mrec.stop',
  cancel: 'mrec.cancel',
} as const;
export const MEETING_REC_MAX_SECONDS = 4 * 60 * 60;

/** The site's delivery rooms. A client never sends these names; it joins and leaves with a `ClientEvent`. */
export const rooms = {
  user: (employeeId: string) => `user:${employeeId}`,
  session: (sessionId: string) => `sess:${sessionId}`,
  enterprise: (enterpriseId: string) => `enterprise:${enterpriseId}`,
  conversation: (conversationId: string) => `conv:${conversationId}`,
  meeting: (meetingId: string) => `meeting:${meetingId}`,
  device: (deviceId: string) => `device:${deviceId}`,
};

const event = <Type extends string, Fields extends z.ZodRawShape>(type: Type, fields: Fields) =>
  z.object({ type: z.literal(type), ...fields });

type EventRecord = z.ZodObject<{ type: z.ZodLiteral<string> }>;

/** Each record is compiled when the first event of its type arrives: compiling all at once would hold up the start. */
function compiledWhenUsed<Events extends z.ZodDiscriminatedUnion<EventRecord[]>>(events: Events) {
  const compiled = new Map<unknown, EventRecord>();
  const recordOf = (type: unknown) => {
    const record = events.options.find(({ shape }) => shape.type.value === type);
    if (record) compiled.set(type, z.compile(record));
    return compiled.get(type);
  };
  return z.withParser(events, (input) => {
    const type = (input as { type?: unknown } | null)?.type;
    const parsed = (compiled.get(type) ?? recordOf(type))?.safeParse(input);
    return parsed?.success ? (parsed.data as z.output<Events>) : z.INVALID;
  });
}

const conversationId = z.string();
const runId = z.string();
const meetingId = z.string();
const employeeId = z.string();

/** Replaces what it names in a stored message; the other fields of the content stay. */
const messagePatch = z.object({
  content: jsonObject.optional(),
  generation: detail(MessageGeneration),
  senderId: optionalText,
  senderName: optionalText,
});

/** A later line of the same `seq` replaces the earlier one, until it is `final`. */
const MeetingTranscriptLine = z.object({
  seq: z.number(),
  speaker: textOrNull,
  text: z.string(),
  final: z.boolean(),
  speakerEmployeeId: optionalText,
  startMs: detail(milliseconds.nullable()),
  endMs: detail(milliseconds.nullable()),
  multiVoice: detail(z.boolean()),
});
export type MeetingTranscriptLine = z.infer<typeof MeetingTranscriptLine>;

const CallTranscriptLine = CallTranscriptSegmentDto.extend({ final: z.boolean() });
export type CallTranscriptLine = z.infer<typeof CallTranscriptLine>;

const workObjectType = z.enum([
  'task',
  'task_request',
  'schedule',
  'meeting',
  'report',
  'approval',
  'project',
  'automation',
  'app_task',
]);

const serverEvents = z.discriminatedUnion('type', [
  event('conversation.message.created', { conversationId, message: ChatMessageDto }),
  event('conversation.message.updated', { conversationId, messageId: z.string(), patch: messagePatch }),
  event('conversation.updated', { conversationId, patch: jsonObject }),
  event('plan.updated', { conversationId, planId: z.string() }),
  /** The next piece of a streamed reply. A `deltaSeq` not above the last one is a repeat. */
  event('run.delta', {
    conversationId: conversationId.optional(),
    runId,
    messageId: z.string(),
    deltaSeq: z.number(),
    text: z.string(),
  }),
  event('run.event', { conversationId, runId, event: RunEventDto }),
  event('run.status', {
    conversationId,
    runId,
    status: RunStatus,
    inputRequest: detail(RunInputRequestDto.nullable()),
  }),
  event('reminder.created', { reminder: ReminderDto }),
  event('notification.push', { notification: NotificationDto }),
  event('meeting.transcript', { meetingId, segment: MeetingTranscriptLine }),
  event('call.updated', { call: CallDto }),
  event('call.transcript', { callId: z.string(), segment: CallTranscriptLine }),
  event('meeting.room', { meetingId, live: z.boolean(), participantCount: z.number() }),
  event('meeting.recording', {
    meetingId,
    status: z.enum(['recording', 'paused', 'stopped']),
    seconds: z.number(),
  }),
  event('work.object.updated', { objectType: workObjectType, objectId: z.string() }),
  event('knowledge.item.updated', {
    itemId: z.string(),
    directoryId: z.string(),
    state: z.enum(['parsing', 'indexing', 'ready', 'failed']),
    stage: z.string(),
  }),
  event('skills.library.updated', { employeeId }),
  event('skills.workshop.updated', {
    employeeId,
    draftId: z.string().optional(),
    suggestionId: z.string().optional(),
  }),
  event('session.revoked', {}),
  event('presence.changed', { employeeId, online: z.boolean() }),
  event('conversation.read', { conversationId, employeeId, lastReadSeq: z.number() }),
  LocalRunAssignedEvent,
  LocalRunCancelEvent,
  LocalRunResumeEvent,
  LocalRunRevokedEvent,
]);

/** Everything that the site tells a connected client. */
export const ServerEvent = compiledWhenUsed(serverEvents);
export type ServerEvent = z.infer<typeof ServerEvent>;

/** Starts and stops the events of what is open on the screen. */
export const ClientEvent = z.discriminatedUnion('type', [
  event('conversation.join', { conversationId }),
  event('conversation.leave', { conversationId }),
  event('meeting.join', { meetingId }),
  event('meeting.leave', { meetingId }),
]);
export type ClientEvent = z.infer<typeof ClientEvent>;
