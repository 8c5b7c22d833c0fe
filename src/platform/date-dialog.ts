import { DateTimePickerAndroid } from '@react-native-community/datetimepicker';
import type { DateDialog } from './date-dialog-types';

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
