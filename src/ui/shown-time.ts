import { afterShown } from '@/platform/after-shown';
import { getAppActivity, onAppActivity } from '@/platform/app-state';

type ShownTimeOptions = {
  /** Whether it waits for somebody who leaves the app, with all of its time. Otherwise that is over then. */
  isKept?: () => boolean;
};

/**
 * How long something shows before it vanishes, which nobody sees behind another app. Its time goes on when another window
 * comes to the front and shows it there: what has been read doesn't come again.
 */
export function shownTime(hide: () => void, { isKept = () => false }: ShownTimeOptions = {}) {
  let stop: (() => void) | null = null;
  const beginInFront = (ms: number) => {
    let stopTime = getAppActivity() === 'active' ? afterShown(ms, hide) : () => {};
    const stopListening = onAppActivity((activity) => {
      stopTime();
      if (activity === 'active') stopTime = afterShown(ms, hide);
      else if (!isKept()) hide();
    });
    return () => {
      stopListening();
      stopTime();
    };
  };
  return {
    begin(ms: number) {
      stop ??= beginInFront(ms);
    },
    end() {
      stop?.();
      stop = null;
    },
  };
}
