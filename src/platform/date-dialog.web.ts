import type { DateDialog } from './date-dialog-types';

let current: DateDialog | null = null;
const listeners = new Set<() => void>();

function show(dialog: DateDialog | null) {
  current = dialog;
  for (const listener of [...listeners]) listener();
}

/** Asks the kit's dialog host to show a date or time dialog. The answer closes it without telling `onDone`. */
export function openDateDialog(dialog: DateDialog): () => void {
  show(dialog);
  return () => {
    if (current === dialog) show(null);
  };
}

/** The dialog to draw, read by the kit's dialog host. */
export const dateDialogStore = {
  current: () => current,
  subscribe(listener: () => void) {
    listeners.add(listener);
    return () => {
      listeners.delete(listener);
    };
  },
  answer(picked: Date | null) {
    const answered = current;
    show(null);
    answered?.onDone(picked);
  },
};
