import { lookupTable } from '@/contracts/lookup-table';
import {
  INVITATION_STATUS_LABELS,
  type InvitationStatusEnum,
  MEETING_PROVIDER_NAMES,
  MEETING_STATUS_LABELS,
  type MeetingDto,
  type MeetingParticipant,
  type MeetingStatusEnum,
} from '@/contracts/meetings';
import type { PillTone } from '@/ui';

// What a person sees of a meeting, and may do with it, follows from its record alone. Texts are keys for `t`. A state
// that a newer site added has no tone and allows nothing.

const STATUS_LABELS = lookupTable<string>(MEETING_STATUS_LABELS);
const INVITATION_LABELS = lookupTable<string>(INVITATION_STATUS_LABELS);

export const meetingStatusLabel = (status: string): string => STATUS_LABELS[status] ?? status;
export const invitationLabel = (status: string): string => INVITATION_LABELS[status] ?? status;

/** How each state looks, and whether the meeting still takes place, or does so now. */
const STATES: Record<MeetingStatusEnum, { tone: PillTone; isOpen: boolean }> = {
  scheduled: { tone: 'acceptance', isOpen: true },
  in_progress: { tone: 'progress', isOpen: true },
  completed: { tone: 'completed', isOpen: false },
  cancelled: { tone: 'cancelled', isOpen: false },
};

export const meetingStatusTone = (status: string): PillTone | undefined => lookupTable(STATES)[status]?.tone;

const INVITATION_TONES: Record<InvitationStatusEnum, PillTone> = {
  pending: 'acceptance',
  feedback_pending_host: 'blocked',
  accepted: 'completed',
  removed: 'cancelled',
  cancelled: 'cancelled',
};

export const invitationTone = (status: string): PillTone | undefined => lookupTable(INVITATION_TONES)[status];

const PROVIDER_NAMES = lookupTable<string>(MEETING_PROVIDER_NAMES);

/** Where an online meeting is held, or empty for none. */
export const providerName = (provider: string | null): string =>
  (provider && PROVIDER_NAMES[provider]) || provider || '';

/** Held in the platform's own media room. */
export const isVelmoraRoom = ({ mode, provider }: MeetingDto): boolean => mode === 'online' && provider === 'velmora';

type InState = Pick<MeetingDto, 'status'>;

export const isPlanned = ({ status }: InState): boolean => status === 'scheduled';
export const isRunning = ({ status }: InState): boolean => status === 'in_progress';
/** It took place, and is over. */
export const wasHeld = ({ status }: InState): boolean => status === 'completed';
export const isCalledOff = ({ status }: InState): boolean => status === 'cancelled';
export const isOpen = ({ status }: InState): boolean => lookupTable(STATES)[status]?.isOpen ?? false;

/** Those who are still invited. */
export const attendeesOf = ({ participants }: MeetingDto): MeetingParticipant[] =>
  participants.filter(({ status }) => status !== 'removed' && status !== 'cancelled');

/** The host and those invited, each once. */
export function attendeePeople(meeting: MeetingDto): { id: string; name: string }[] {
  const { hostId, hostName } = meeting;
  const guests = attendeesOf(meeting).map(({ employeeId, name }) => ({ id: employeeId, name }));
  const people = [{ id: hostId, name: hostName }, ...guests];
  return people.filter(({ id, name }, place) => name && people.findIndex((one) => one.id === id) === place);
}

export const attendeeNames = (meeting: MeetingDto): string[] => [
  ...new Set([meeting.hostName, ...attendeesOf(meeting).map(({ name }) => name)].filter(Boolean)),
];

/** Whether the viewer's invitation waits for an answer; "closed" when it came too late for one. */
export function invitationAnswer(meeting: MeetingDto): 'answer' | 'closed' | null {
  const { isHost, myInvitation, overdue } = meeting;
  if (isHost || !isPlanned(meeting)) return null;
  const waits = myInvitation?.status === 'pending' || myInvitation?.status === 'feedback_pending_host';
  if (!waits) return null;
  return overdue ? 'closed' : 'answer';
}

export const transcriptBusy = ({ transcriptStatus }: MeetingDto): boolean =>
  transcriptStatus === 'queued' || transcriptStatus === 'processing';

/** Whether the site still works on the transcript or the minutes. */
export const pipelineBusy = (meeting: MeetingDto | undefined): boolean =>
  meeting !== undefined &&
  (transcriptBusy(meeting) || meeting.minutesGenStatus === 'pending' || meeting.minutesGenStatus === 'generating');

/** Whether the host can have the transcript fetched from the vendor that held the meeting. */
export const canFetchProviderTranscript = (meeting: MeetingDto): boolean =>
  meeting.mode === 'online' &&
  meeting.provider !== 'velmora' &&
  meeting.provider !== 'link' &&
  meeting.isHost &&
  wasHeld(meeting) &&
  meeting.transcriptStatus !== 'ready';

const isHostOnSite = ({ isHost, mode }: MeetingDto): boolean => isHost && mode === 'offline';

export const canRecord = (meeting: MeetingDto): boolean => isHostOnSite(meeting) && isRunning(meeting);

/** The whole recorder, or only what ends a recording that was paused when the meeting ended. */
export function recordingControls(meeting: MeetingDto): 'live' | 'ended' | null {
  if (canRecord(meeting)) return 'live';
  return isHostOnSite(meeting) && wasHeld(meeting) && meeting.recordingStatus === 'paused' ? 'ended' : null;
}

/** Who records: this phone, another device, or nobody. */
export function recorderView(recordingStatus: MeetingDto['recordingStatus'], isLocal: boolean) {
  if (isLocal) return 'local';
  return recordingStatus === 'recording' ? 'others' : recordingStatus;
}

/** Why a meeting's page shows no transcript. */
export function transcriptEmptyKey(meeting: MeetingDto): string {
  const { mode, isHost, recordingStatus } = meeting;
  if (isVelmoraRoom(meeting)) {
    if (isCalledOff(meeting)) return '会议已取消';
    return wasHeld(meeting) ? '本场会议没有发言记录' : '加入会议后，发言会实时转写并展示在这里';
  }
  if (mode === 'online') return '线上会议结束后，可拉取云端转写生成纪要';
  if (wasHeld(meeting) || isCalledOff(meeting))
    return recordingStatus === 'idle' ? '本场会议没有录音' : '录音中没有识别到发言';
  if (!isHost) return '主持人开始录音后，现场发言将实时转写并展示在这里';
  if (!isRunning(meeting)) return '开始会议后，可在这里录音并实时转写';
  if (recordingStatus === 'idle') return '点击「开始录音」开始记录会议内容';
  if (recordingStatus === 'recording') return '开始录音后，现场发言将实时转写并展示在这里。';
  return '录音中没有识别到发言';
}

const MINUTE_MS = 60_000;

/** Whether a meeting began noticeably earlier or later than planned. */
export const startedOffPlan = ({ startedAt, startAt }: MeetingDto, toleranceMs = 5 * MINUTE_MS): boolean =>
  startedAt !== null && Math.abs(Date.parse(startedAt) - Date.parse(startAt)) > toleranceMs;

export const canReschedule = ({ isHost, overdue }: MeetingDto): boolean => isHost && overdue;

const isWeekend = (date: Date): boolean => date.getDay() % 6 === 0;

/** The next time of the same length at the same hour. A meeting of a working day is not moved to a weekend. */
export function rescheduleProposal(startAt: string, endAt: string, now = new Date()): { startAt: Date; endAt: Date } {
  const planned = new Date(startAt);
  const length = Math.max(Date.parse(endAt) - planned.getTime(), 15 * MINUTE_MS);
  const earliest = now.getTime() + 30 * MINUTE_MS;
  const start = new Date(now);
  start.setHours(planned.getHours(), planned.getMinutes(), 0, 0);
  while (start.getTime() < earliest || (isWeekend(start) && !isWeekend(planned))) start.setDate(start.getDate() + 1);
  return { startAt: start, endAt: new Date(start.getTime() + length) };
}
