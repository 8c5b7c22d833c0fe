import { create } from 'zustand';

export type ToastTone = 'info' | 'error' | 'success';

type ToastState = {
  message: string | null;
  tone: ToastTone;
  show: (message: string, tone?: ToastTone) => void;
  hide: () => void;
};

/** One slot and no queue: a new toast replaces the one on screen. */
export const useToast = create<ToastState>((set) => ({
  message: null,
  tone: 'info',
  show: (message, tone = 'info') => set({ message, tone }),
  hide: () => set({ message: null }),
}));

/** Tells the outcome of an action above every screen. */
export const toast = (message: string, tone?: ToastTone): void => useToast.getState().show(message, tone);
