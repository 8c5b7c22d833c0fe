import { create } from 'zustand';
import { afterShown } from '@/platform/after-shown';

export type ToastTone = 'info' | 'error' | 'success';

type ToastState = {
  message: string | null;
  tone: ToastTone;
  show: (message: string, tone?: ToastTone) => void;
  hide: () => void;
};

let stopTime: (() => void) | null = null;

function endTime() {
  stopTime?.();
  stopTime = null;
}

/** One slot and no queue: a new toast replaces the one on screen. */
export const useToast = create<ToastState>((set, get) => ({
  message: null,
  tone: 'info',
  show: (message, tone = 'info') => {
    if (message !== get().message) endTime();
    set({ message, tone });
  },
  hide: () => {
    endTime();
    set({ message: null });
  },
}));

/**
 * Begins the time of the toast that somebody now shows. It goes on when another screen comes to the front: what has been
 * read doesn't come again there.
 */
export function beginTime(ms: number): void {
  stopTime ??= afterShown(ms, useToast.getState().hide);
}

/** Tells the outcome of an action above every screen. */
export const toast = (message: string, tone?: ToastTone): void => useToast.getState().show(message, tone);
