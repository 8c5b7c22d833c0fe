import { create } from 'zustand';
import { shownTime } from './shown-time';

export type ToastTone = 'info' | 'error' | 'success';

type ToastState = {
  message: string | null;
  tone: ToastTone;
  show: (message: string, tone?: ToastTone) => void;
  hide: () => void;
};

/** It begins once somebody shows the toast. */
export const toastTime = shownTime(() => useToast.getState().hide());

/** One slot and no queue: a new toast replaces the one on screen. */
export const useToast = create<ToastState>((set, get) => ({
  message: null,
  tone: 'info',
  show: (message, tone = 'info') => {
    if (message !== get().message) toastTime.end();
    set({ message, tone });
  },
  hide: () => {
    toastTime.end();
    set({ message: null });
  },
}));

/** Tells the outcome of an action above every screen. */
export const toast = (message: string, tone?: ToastTone): void => useToast.getState().show(message, tone);
