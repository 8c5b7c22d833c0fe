import { create } from 'zustand';

/** The joined meeting room, as far as the rest of the app reads it. */
export type MeetingCallState = { meetingId: string | null; screenVisible: boolean };

export const useCallStore = create<MeetingCallState>(() => ({ meetingId: null, screenVisible: false }));

export const isCallActive = (): boolean => useCallStore.getState().meetingId !== null;
