import { CALL_TERMINAL_STATUSES, type CallDto, type CallPartyDto, type CallStatus } from '@/contracts/calls';
import type { PhoneCallPhase } from '@/core/busy/phone-call';
import { siteNow } from '@/core/site/site-clock';

export const isTerminal = (status: CallStatus): boolean => CALL_TERMINAL_STATUSES.includes(status);

export const isGroupCall = ({ mode }: Pick<CallDto, 'mode'>): boolean => mode === 'group';

/** The other one of two people. */
export const peerOf = ({ caller, callee }: CallDto, viewerId: string | null | undefined): CallPartyDto =>
  callee && callee.employeeId !== viewerId ? callee : caller;

/** Whether a call rings for the viewer. */
export const isIncomingFor = (call: CallDto, viewerId: string | null): boolean =>
  viewerId !== null && !isGroupCall(call) && call.status === 'ringing' && call.callee?.employeeId === viewerId;

/** Whether the viewer's assistant has made something of the call. */
export function hasFollowUpsFor(call: CallDto, viewerId: string | null | undefined): boolean {
  if (call.followUpStatus !== 'done' || !viewerId) return false;
  const own = call.participants.find(({ employeeId }) => employeeId === viewerId);
  if (isGroupCall(call)) return (own?.followUps ?? 0) > 0;
  return call.followUpCards[call.caller.employeeId === viewerId ? 'caller' : 'callee'] > 0;
}

/** How long ago the site says that something began; `now` is a time of the device. */
export function callSeconds(start: string | null | undefined, now = Date.now()): number {
  const seconds = Math.floor((siteNow(now) - Date.parse(start ?? '')) / 1000);
  return Math.max(0, seconds || 0);
}

const WITH_AUDIO: readonly (PhoneCallPhase | null)[] = [
  'dialing',
  'ringing',
  'connecting',
  'connected',
  'reconnecting',
];

/** Whether the call has the phone's sound; one that only rings here has not. */
export const hasCallAudio = (phase: PhoneCallPhase | null): boolean => WITH_AUDIO.includes(phase);

/**
 * Two people call each other at the same moment: whether my call gives way to theirs. The earlier one stays, so that
 * both phones decide alike.
 */
export function yieldsTo(mine: CallDto, theirs: CallDto): boolean {
  const areRinging = [mine, theirs].every((call) => call.status === 'ringing' && !isGroupCall(call) && call.callee);
  const areCrossing =
    theirs.caller.employeeId === mine.callee?.employeeId && theirs.callee?.employeeId === mine.caller.employeeId;
  if (mine.id === theirs.id || !areRinging || !areCrossing) return false;
  const later = Date.parse(mine.createdAt) - Date.parse(theirs.createdAt);
  return later > 0 || (later === 0 && theirs.id < mine.id);
}

/** Whether a notification of the call no longer invites to anything. One of a missed call stays, to tell of it. */
export function staleCallAlert(
  { mode, status, participants }: Pick<CallDto, 'mode' | 'status' | 'participants'>,
  viewerId: string,
): boolean {
  if (mode !== 'group') return status === 'ongoing' || status === 'ended' || status === 'declined';
  return isTerminal(status) || participants.some(({ employeeId, inCall }) => inCall && employeeId === viewerId);
}

type Obstacles = {
  /** Whether the site has voice calls. */
  rtc?: boolean;
  counterpartActive?: boolean;
  phoneCall: boolean;
  meetingCall: boolean;
  recording?: boolean;
};

/** Why there can be no call now, as a text for `t`. What isn't known is no reason. */
export function callBlocker({ rtc, counterpartActive, phoneCall, meetingCall, recording }: Obstacles): string | null {
  if (rtc === false) return '本站点未开通语音通话';
  if (counterpartActive === false) return '该同事已停用';
  if (phoneCall) return '你正在通话中';
  if (meetingCall) return '你正在会议中，请先离开会议';
  return recording ? '正在录音，无法发起通话' : null;
}
