/** What both variants of `date-dialog` take. */
export type DateDialog = {
  kind: 'date' | 'time';
  value: Date;
  /** Named where the dialog has room for it; the system's own has none. */
  title?: string;
  accent: string;
  confirm: string;
  cancel: string;
  /** The days on offer; a time knows no limits. */
  minimumDate?: Date;
  maximumDate?: Date;
  /** Called once, with the chosen day or time within a date, or null when the dialog was dismissed. */
  onDone: (picked: Date | null) => void;
};
