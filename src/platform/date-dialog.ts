import { DateTimePickerAndroid } from '@react-native-community/datetimepicker';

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

/** Opens the system's date or time dialog. The answer closes it without telling `onDone`. */
export function openDateDialog(dialog: DateDialog): () => void {
  const { kind, value, accent, minimumDate, maximumDate } = dialog;
  let open = true;
  const answer = (picked: Date | null) => {
    if (!open) return;
    open = false;
    dialog.onDone(picked);
  };
  DateTimePickerAndroid.open({
    mode: kind,
    value,
    ...(kind === 'date' ? { minimumDate, maximumDate } : { is24Hour: true }),
    positiveButton: { label: dialog.confirm, textColor: accent },
    negativeButton: { label: dialog.cancel, textColor: accent },
    onValueChange: (_, picked) => answer(picked),
    onDismiss: () => answer(null),
    onError: () => answer(null),
  });
  return () => {
    if (!open) return;
    open = false;
    DateTimePickerAndroid.dismiss(kind).catch(() => {});
  };
}
