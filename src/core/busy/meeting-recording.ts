import { create } from 'zustand';

/** The one meeting that this device records, as its screens and the rest of the app see it. */
export type RecorderState = {
  phase: 'idle' | 'starting' | 'recording' | 'reconnecting';
  meetingId: string | null;
  title: string;
  /** How much of the meeting is recorded, earlier recordings included. */
  seconds: number;
  /** The meeting whose recording screen is open. */
  screenMeetingId: string | null;
  /** Meetings whose recording began by itself since the app started: none does so twice. */
  autoStarted: readonly string[];
};

/** What every end writes; the open screen and the memory of automatic starts outlast it. */
export const IDLE_RECORDING = { phase: 'idle', meetingId: null, title: '', seconds: 0 } as const;

export const useRecorderStore = create<RecorderState>(() => ({
  ...IDLE_RECORDING,
  screenMeetingId: null,
  autoStarted: [],
}));

/** From the first step of starting on. */
export const isRecordingActive = (): boolean => useRecorderStore.getState().phase !== 'idle';
