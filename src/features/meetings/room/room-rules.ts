import { MEETING_ROOM_ATTRIBUTES } from '@/contracts/meeting-records';
import type { MeetingDto } from '@/contracts/meetings';
import { isOpen, isVelmoraRoom } from '@/features/work/meetings/meeting-rules';
import type { ToastTone } from '@/ui';

/** Whether the viewer may go into the meeting's room; `rtc` is the site's own switch, unknown while it loads. */
export function canJoinRoom(meeting: MeetingDto, rtc: boolean | undefined): boolean {
  if (!isVelmoraRoom(meeting) || rtc === false || !isOpen(meeting)) return false;
  const invitation = meeting.myInvitation?.status;
  return meeting.isHost || (invitation !== undefined && invitation !== 'removed' && invitation !== 'cancelled');
}

/** What the media room knows of somebody in it. */
export type RoomParticipant = {
  /** The employee's id. */
  identity: string;
  name?: string;
  attributes?: Readonly<Record<string, string>>;
  metadata?: string;
  isMicrophoneEnabled?: boolean;
  isLocal?: boolean;
};

export type ParticipantView = {
  employeeId: string;
  name: string;
  isHost: boolean;
  /** Several people take part through one device. */
  sharedAccount: boolean;
  /** Whether several voices were heard through it, and whether the host has confirmed that. */
  multiVoice: 'detected' | 'confirmed' | '';
  micMuted: boolean;
  isLocal: boolean;
};

const isOn = (value: string | undefined): boolean => value === '1' || value === 'true';

function isMarkedShared(metadata: string | undefined): boolean {
  try {
    return JSON.parse(metadata ?? '')?.sharedAccount === true;
  } catch {
    return false;
  }
}

/** Somebody in the room as the others see them. */
export function participantView(participant: RoomParticipant, meeting: MeetingDto): ParticipantView {
  const { identity, name = '', attributes = {}, metadata, isMicrophoneEnabled, isLocal } = participant;
  const voices = attributes[MEETING_ROOM_ATTRIBUTES.multiVoice];
  const multiVoice = voices === 'detected' || voices === 'confirmed' ? voices : '';
  const isHost = identity === meeting.hostId;
  const invited = meeting.participants.find(({ employeeId }) => employeeId === identity);
  const knownName = isHost ? meeting.hostName : invited?.name;
  return {
    employeeId: identity,
    name: name.trim() || knownName?.trim() || identity,
    isHost: isHost || isOn(attributes[MEETING_ROOM_ATTRIBUTES.host]),
    sharedAccount:
      isOn(attributes[MEETING_ROOM_ATTRIBUTES.sharedAccount]) || isMarkedShared(metadata) || multiVoice !== '',
    multiVoice,
    micMuted: isMicrophoneEnabled === false,
    isLocal: isLocal === true,
  };
}

/** Whether the host is to say if several people speak through somebody's device. */
export const asksMultiVoice = ({ isLocal, multiVoice }: ParticipantView, viewerIsHost: boolean): boolean =>
  viewerIsHost && !isLocal && multiVoice === 'detected';

/** How long the meeting has run or, when nobody knows, how long this device has been in it. */
export function elapsedSeconds(startedAt: string | null, joinedAt: number, now: number): number {
  const began = Date.parse(startedAt ?? '');
  return Math.max(0, Math.floor((now - (Number.isNaN(began) ? joinedAt : began)) / 1000));
}

/** What a person is told when the meeting call ended without their doing; the message is a key for `t`. */
export function causeOutcome(cause: string): { message: string; tone: ToastTone } | null {
  switch (cause) {
    case 'calledOff':
      return { message: '会议已取消', tone: 'info' };
    case 'ended':
      return { message: '会议已结束', tone: 'info' };
    case 'replaced':
      return { message: '已在其他设备加入会议', tone: 'info' };
    case 'removed':
      return { message: '你已被移出会议', tone: 'error' };
    case 'lost':
      return { message: '连接中断，已离开会议', tone: 'error' };
    default:
      return null;
  }
}
