import { t } from '@/i18n/locale';
import { MomentChips } from '@/ui/date-time-field';
import { FieldRow } from '@/ui/form';
import { defaultWindow, startOfDay } from '../days/calendar';

export type DateFieldProps = {
  label: string;
  /** "date" is a day, held as its midnight. */
  mode: 'date' | 'datetime';
  value: Date | null;
  /** Gets null only from the button that clears the row. */
  onChange: (moment: Date | null) => void;
  clearable?: boolean;
  invalid?: boolean;
  disabled?: boolean;
};

/** A day, or a day and a time, as a row of a form's panel. */
export function DateField({ label, mode, value, onChange, clearable, invalid, disabled }: DateFieldProps) {
  const isDay = mode === 'date';
  return (
    <FieldRow
      label={label}
      invalid={invalid}
      onClear={clearable && value && !disabled ? () => onChange(null) : undefined}
    >
      <MomentChips
        compact
        label={label}
        mode={mode}
        value={value}
        placeholder={t('未设置')}
        initial={isDay ? startOfDay(new Date()) : defaultWindow().start}
        invalid={invalid && !value}
        disabled={disabled}
        onChange={(moment) => onChange(isDay ? startOfDay(moment) : moment)}
      />
    </FieldRow>
  );
}
