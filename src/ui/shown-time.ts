import { afterShown } from '@/platform/after-shown';

/**
 * How long something shows before it vanishes. Its time goes on when another window comes to the front and shows it there:
 * what has been read doesn't come again.
 */
export function shownTime(hide: () => void) {
  let stop: (() => void) | null = null;
  return {
    begin(ms: number) {
      stop ??= afterShown(ms, hide);
    },
    end() {
      stop?.();
      stop = null;
    },
  };
}
