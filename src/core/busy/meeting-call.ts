import { create } from 'zustand';
import type { CallOutput } from '@/platform/call-audio';
import type { MediaRoom } from './call-media';

/** The one meeting whose room this device is in, as its screens and the rest of the app see it. */
export type MeetingCallState = {
  /**
   * Null outside of a meeting. "reconnecting" is the line's own attempt to come back; after a loss the app joins anew,
   * which is "rejoining".
   */
  status: 'joining' | 'connected' | 'reconnecting' | 'rejoining' | null;
  meetingId: string | null;
  title: string;
  /** When the meeting began. */
  startedAt: string | null;
  /** When this device first got into the room, in milliseconds. */
  joinedAt: number;
  isHost: boolean;
  muted: boolean;
  /** The others can hear this device. */
  micAvailable: boolean;
  output: CallOutput;
  /** The employee ids of the others in the room, as they were last known. */
  others: readonly string[];
  screenVisible: boolean;
  /** Somebody's shared screen fills this one. */
  viewerVisible: boolean;
  room: MediaRoom | null;
};

export const IDLE_MEETING_CALL: MeetingCallState = {
  status: null,
  meetingId: null,
  title: '',
  startedAt: null,
  joinedAt: 0,
  isHost: false,
  muted: false,
  micAvailable: false,
  output: 'speaker',
  others: [],
  screenVisible: false,
  viewerVisible: false,
  room: null,
};

export const useMeetingCallStore = create<MeetingCallState>(() => IDLE_MEETING_CALL);

export const useMeetingCall = (): MeetingCallState => useMeetingCallStore();

/** From the first step of joining on. */
export const isMeetingCallActive = (): boolean => useMeetingCallStore.getState().status !== null;

export const activeCallMeetingId = (): string | null => useMeetingCallStore.getState().meetingId;

export const resetMeetingCallStore = (): void => useMeetingCallStore.setState(IDLE_MEETING_CALL, true);
