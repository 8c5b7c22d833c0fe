import { create } from 'zustand';
import type { MeetingDto } from '@/contracts/meetings';

type Recorded = Pick<MeetingDto, 'id' | 'recordingStatus' | 'recordedSeconds'>;

/** A recording that this device has left: the site may count it as running on a line that is lost. */
type LeftRecording = {
  meetingId: string;
  status: 'paused' | 'stopped' | 'idle';
  seconds: number;
  /** The last of it still waits for a line, on which the recording will go on for a moment. */
  isUnsent: boolean;
  /** When the site was first heard to count it as running, although all has been sent. */
  heldSince?: number;
};

/** The one meeting that this device records, as its screens and the rest of the app see it. */
export type RecorderState = {
  phase: 'idle' | 'starting' | 'recording' | 'reconnecting';
  meetingId: string | null;
  title: string;
  /** How much of the meeting is recorded, earlier recordings included. */
  seconds: number;
  /** Until the site itself knows of its end. */
  left: LeftRecording | null;
  /** One that has paused without its host's doing, for as long as they haven't seen to it. */
  cut: { meetingId: string; title: string } | null;
  /** The meeting whose recording screen is open. */
  screenMeetingId: string | null;
  /**
   * Meetings that were recorded before, here or elsewhere, newest first: their hosts may have thrown that away, so none
   * begins by itself again. Null until the device remembers them.
   */
  recorded: readonly string[] | null;
};

/** What every end writes; the open screen and the memory of earlier recordings outlast it. */
export const IDLE_RECORDING = { phase: 'idle', meetingId: null, title: '', seconds: 0 } as const;

export const useRecorderStore = create<RecorderState>(() => ({
  ...IDLE_RECORDING,
  left: null,
  cut: null,
  screenMeetingId: null,
  recorded: null,
}));

/** From the first step of starting on. */
export const isRecordingActive = (): boolean => useRecorderStore.getState().phase !== 'idle';

const PROGRESS = { recording: 0, paused: 1, stopped: 2, idle: 2 };

const isBehind = ({ id, recordingStatus }: Recorded, left: LeftRecording | null): left is LeftRecording =>
  left?.meetingId === id && PROGRESS[recordingStatus] < PROGRESS[left.status] + Number(left.isUnsent);

/**
 * Longer than a site takes to notice that a line is lost, and to let go of what was recorded on it: whoever records by then
 * does so on another device.
 */
const HELD_MS = 90_000;

/** More than one person holds between an end and the next look at its meeting. */
const MOST_RECORDED = 50;

export const rememberRecorded = (meetingId: string): void =>
  useRecorderStore.setState(({ recorded }) =>
    recorded && !recorded.includes(meetingId) ? { recorded: [meetingId, ...recorded].slice(0, MOST_RECORDED) } : {},
  );

/** A meeting as the site tells it, with the end of a recording here that the site has not heard of yet. */
export const withRecordingLeft = <Meeting extends Recorded>(meeting: Meeting, left: LeftRecording | null): Meeting =>
  isBehind(meeting, left)
    ? {
        ...meeting,
        recordingStatus: left.status,
        recordedSeconds: left.status === 'idle' ? 0 : Math.max(left.seconds, meeting.recordedSeconds),
      }
    : meeting;

/** The host has seen to it. */
export const forgetCut = (): void => useRecorderStore.setState({ cut: null });

/** Takes in the site's word on a meeting. What it says of a recording from then on is news from elsewhere. */
export function noteRecorded(meeting: Recorded): void {
  const { left, cut } = useRecorderStore.getState();
  if (meeting.recordingStatus !== 'idle') rememberRecorded(meeting.id);
  const isOurs = left?.meetingId === meeting.id;
  if (isBehind(meeting, left)) {
    if (left.status !== 'paused' || left.isUnsent) return;
    const { heldSince = Date.now() } = left;
    useRecorderStore.setState({ left: { ...left, heldSince } });
    if (Date.now() - heldSince < HELD_MS) return;
  }
  if (isOurs) useRecorderStore.setState({ left: null });
  if (cut?.meetingId === meeting.id && meeting.recordingStatus !== 'paused') forgetCut();
}
