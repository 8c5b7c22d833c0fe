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

type Show = (message: string, tone: ToastTone) => void;
const takers: Show[] = [];

/** Lets what covers the toasts show them itself, until the function that this gives is called. */
export function takeToasts(show: Show): () => void {
  takers.push(show);
  return () => void takers.splice(takers.lastIndexOf(show), 1);
}

/** Tells the outcome of an action above every screen. */
export function toast(message: string, tone: ToastTone = 'info'): void {
  const show = takers.at(-1) ?? useToast.getState().show;
  show(message, tone);
}
