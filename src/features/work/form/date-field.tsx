import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { clock } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { color, space, Text } from '@/ui';
import { DatePicker } from '@/ui/date-time-field';
import { dayKey, defaultWindow, startOfDay } from '../days/calendar';
import { FieldRow } from './field-row';

/** "date" is a day, held as its midnight. */
type Mode = 'date' | 'datetime';

export type DateFieldProps = {
  label: string;
  mode: Mode;
  value: Date | null;
  /** Gets null only from the button that clears the row. */
  onChange: (moment: Date | null) => void;
  clearable?: boolean;
  invalid?: boolean;
  disabled?: boolean;
};

const textOf = (value: Date, mode: Mode): string =>
  mode === 'date' ? dayKey(value) : `${dayKey(value)} ${clock(value)}`;

/** A row whose value is a day, or a day and a time, chosen in the system's dialogs. */
export function DateField({ label, mode, value, onChange, clearable, invalid, disabled }: DateFieldProps) {
  const [open, setOpen] = useState(false);
  const text = value ? textOf(value, mode) : t('未设置');
  const canClear = clearable && value && !disabled;
  return (
    <FieldRow label={label} invalid={invalid} onClear={canClear ? () => onChange(null) : undefined}>
      <Pressable
        role="button"
        aria-label={label}
        aria-valuetext={text}
        disabled={disabled}
        hitSlop={8}
        onPress={() => setOpen(true)}
        style={({ pressed }) => [styles.button, pressed && styles.pressed]}
      >
        <Text tone={value ? 'primary' : invalid ? 'danger' : 'tertiary'}>{text}</Text>
        {!disabled && !canClear && <Ionicons name="chevron-forward" size={16} color={color.textTertiary} />}
      </Pressable>
      {open && (
        <DatePicker
          title={label}
          mode={mode}
          value={value ?? (mode === 'date' ? startOfDay(new Date()) : defaultWindow().start)}
          confirm={t('确定')}
          onDone={(moment) => {
            setOpen(false);
            if (moment) onChange(mode === 'date' ? startOfDay(moment) : moment);
          }}
        />
      )}
    </FieldRow>
  );
}

const styles = StyleSheet.create({
  button: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  pressed: { opacity: 0.6 },
});
