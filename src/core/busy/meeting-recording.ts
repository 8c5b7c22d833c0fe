import { create } from 'zustand';

/** The running meeting recording, as far as the rest of the app reads it. */
export type RecorderState = { meetingId: string | null };

export const useRecorderStore = create<RecorderState>(() => ({ meetingId: null }));
