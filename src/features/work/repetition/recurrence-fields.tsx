import { StyleSheet, View } from 'react-native';
import { WEEK_LABELS } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { space } from '@/ui';
import { DateTimeField } from '@/ui/date-time-field';
import { ChipToggle, ChoiceField, Field } from '@/ui/form';
import { dayKey, parseDayKey, startOfDay } from '../days/calendar';
import {
  FREQ_OPTIONS,
  freqLabel,
  isWeekly,
  lastDay,
  pickedWeekdays,
  type RecurrenceDraft,
  toggleWeekday,
} from './recurrence';

export type RecurrenceFieldsProps = {
  value: RecurrenceDraft;
  onChange: (value: RecurrenceDraft) => void;
  /** Gives the weekday until one is picked, and the first possible last day. */
  start: Date;
  /** Shows only how it repeats. */
  disabled?: boolean;
  hint?: string;
};

/** How something repeats: how often, on which weekdays, and until when. */
export function RecurrenceFields({ value, onChange, start, disabled = false, hint }: RecurrenceFieldsProps) {
  const options = FREQ_OPTIONS.map((option) => ({ value: option.value, label: t(option.label) }));
  return (
    <>
      <ChoiceField
        label={t('重复')}
        hint={hint}
        options={options}
        value={value.freq}
        shown={t(freqLabel(value))}
        disabled={disabled}
        onChange={(freq) => onChange({ ...value, freq })}
      />
      {!disabled && isWeekly(value) && (
        <Field label={t('重复于')}>
          <WeekdayChips value={value} start={start} onChange={onChange} />
        </Field>
      )}
      {!disabled && value.freq !== 'none' && (
        <DateTimeField
          label={t('截止日期')}
          mode="date"
          value={parseDayKey(lastDay(value, start))}
          placeholder={t('不限')}
          initial={start}
          minimumDate={startOfDay(start)}
          onChange={(day) => onChange({ ...value, until: dayKey(day) })}
          onClear={() => onChange({ ...value, until: '' })}
        />
      )}
    </>
  );
}

type WeekdayChipsProps = Pick<RecurrenceFieldsProps, 'value' | 'onChange' | 'start'>;

/** Monday to Sunday; the last one that is on can't be switched off. */
export function WeekdayChips({ value, onChange, start }: WeekdayChipsProps) {
  const picked = pickedWeekdays(value, start);
  return (
    <View aria-label={t('选择星期')} style={styles.chips}>
      {WEEK_LABELS.map((label, index) => (
        <ChipToggle
          key={label}
          label={t(label)}
          active={picked.includes(index + 1)}
          onPress={() => onChange(toggleWeekday(value, index + 1, start))}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space.m } });
