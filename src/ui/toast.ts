import { create } from 'zustand';
import { getAppActivity } from '@/platform/app-state';
import { shownTime } from './shown-time';

export type ToastTone = 'info' | 'error' | 'success';

type Told = { message: string | null; tone: ToastTone };

type ToastState = Told & {
  /** Told while the app was behind others, the one on screen first: nobody has read them. */
  missed: readonly Told[];
  show: (message: string, tone?: ToastTone) => void;
  hide: () => void;
};

/** It begins once somebody shows the toast. What went well is no news any more when they are back. */
export const toastTime = shownTime(() => useToast.getState().hide(), {
  isKept: () => useToast.getState().tone === 'error' || useToast.getState().missed.length > 0,
});

/** One slot and no queue: a new toast replaces the one on screen. Only of those that nobody could see each has its turn. */
export const useToast = create<ToastState>((set, get) => ({
  message: null,
  tone: 'info',
  missed: [],
  show: (message, tone = 'info') => {
    const told = { message, tone };
    const { message: shown, tone: shownTone, missed } = get();
    const isMissed = message !== '' && getAppActivity() === 'background';
    if (isMissed && shown) {
      const before = missed.length ? missed : [{ message: shown, tone: shownTone }];
      if (!before.some((one) => one.message === message)) set({ missed: [...before, told] });
      return;
    }
    if (message !== shown) toastTime.end();
    // Those that still wait for their turn come after it.
    set({ ...told, missed: isMissed || missed.length > 1 ? [told, ...missed.slice(1)] : [] });
  },
  hide: () => {
    toastTime.end();
    const missed = get().missed.slice(1);
    set({ message: null, ...missed[0], missed });
  },
}));

/** Tells the outcome of an action above every screen. */
export const toast = (message: string, tone?: ToastTone): void => useToast.getState().show(message, tone);
