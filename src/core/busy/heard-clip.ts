import { create } from 'zustand';

/** The one video that is heard: whichever was asked for last. None while somebody dictates. */
export const useHeardClip = create<{ id: string | null }>(() => ({ id: null }));
