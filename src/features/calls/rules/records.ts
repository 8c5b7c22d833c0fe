import type { CallDto, CallRecordContent } from '@/contracts/calls';
import { formatClock } from '@/i18n/date-texts';
import type { Params } from '@/i18n/fill';

/** What a call left in its chat. A newer site may know statuses that this app doesn't. */
export type CallRecord = Omit<CallRecordContent, 'mode' | 'status'> & { mode: 'direct' | 'group'; status: string };

export type CallRecordAction = 'transcript' | 'callback' | 'redial' | 'join' | 'back';

export type CallRecordView = {
  /** A text for `t`. */
  label: string;
  params?: Params;
  tone: 'normal' | 'live' | 'muted' | 'missed';
  icon: 'call' | 'off' | 'missed';
  action: CallRecordAction | null;
};

export const CALL_RECORD_ACTION_LABELS: Record<CallRecordAction, string> = {
  transcript: '查看转写',
  callback: '回拨',
  redial: '再次呼叫',
  join: '加入',
  back: '回到通话',
};

const isText = (value: unknown): value is string => typeof value === 'string';

/** Reads the content of a message; null when it tells of no call. */
export function callRecordOf(content: unknown): CallRecord | null {
  const { callId, status, callerId, calleeId, durationSeconds, hasTranscript, participantCount, mode } = Object(
    content,
  ) as Record<string, unknown>;
  if (!isText(callId) || !isText(status) || !isText(callerId)) return null;
  if (mode !== 'group' && !isText(calleeId)) return null;
  return {
    kind: 'call',
    callId,
    status,
    callerId,
    mode: mode === 'group' ? 'group' : 'direct',
    calleeId: mode !== 'group' && isText(calleeId) ? calleeId : null,
    durationSeconds: typeof durationSeconds === 'number' ? durationSeconds : 0,
    hasTranscript: hasTranscript === true,
    ...(typeof participantCount === 'number' && { participantCount }),
  };
}

/** The record as the call itself now tells it. */
export const recordFromCall = (record: CallRecord, call: CallDto): CallRecord => ({
  ...record,
  status: call.status,
  durationSeconds: call.durationSeconds,
  participantCount: call.participants.length,
  hasTranscript: record.hasTranscript && call.transcriptStatus !== 'none',
});

export const isLive = ({ status }: CallRecord): boolean => status === 'ongoing' || status === 'ringing';

export const NEUTRAL_RECORD: CallRecordView = { label: '语音通话', tone: 'normal', icon: 'call', action: null };
const off = (label: string, action: CallRecordAction | null = null): CallRecordView => ({
  label,
  tone: 'muted',
  icon: 'off',
  action,
});
const MISSED: CallRecordView = { label: '未接来电', tone: 'missed', icon: 'missed', action: 'callback' };
const FAILED = off('通话未接通');

/** What each side reads of a call that didn't come about. */
const UNANSWERED = new Map<string, { caller: CallRecordView; callee: CallRecordView }>([
  ['missed', { caller: off('对方未接听', 'redial'), callee: MISSED }],
  ['declined', { caller: off('对方已拒绝'), callee: off('已拒绝') }],
  ['cancelled', { caller: off('已取消'), callee: MISSED }],
  ['busy', { caller: off('对方忙线'), callee: MISSED }],
  ['failed', { caller: FAILED, callee: FAILED }],
]);

export function callRecordView(record: CallRecord, viewerId: string | null | undefined): CallRecordView {
  const { status, calleeId, durationSeconds, hasTranscript } = record;
  const action = hasTranscript ? 'transcript' : null;
  const params = { duration: formatClock(durationSeconds) };
  if (status === 'ended') return { ...NEUTRAL_RECORD, label: '语音通话 {duration}', params, action };
  return UNANSWERED.get(status)?.[calleeId === viewerId ? 'callee' : 'caller'] ?? NEUTRAL_RECORD;
}

/** `starter` is the name of whoever began the call, if it is known. */
export function groupRecordView(
  record: CallRecord,
  { starter, inCallHere }: { starter: string; inCallHere: boolean },
): CallRecordView {
  const name = starter.trim();
  if (isLive(record)) {
    const label = name ? '语音通话进行中 · {name} 发起' : '语音通话进行中';
    return { label, params: { name }, tone: 'live', icon: 'call', action: inCallHere ? 'back' : 'join' };
  }
  if (record.status === 'failed') return FAILED;
  if (record.status !== 'ended') return NEUTRAL_RECORD;
  return {
    ...NEUTRAL_RECORD,
    label: '语音通话 · {count} 人参与 · {duration}',
    params: { count: Math.max(1, record.participantCount ?? 1), duration: formatClock(record.durationSeconds) },
    action: record.hasTranscript ? 'transcript' : null,
  };
}
