import { StyleSheet, View } from 'react-native';
import { dayKey, parseDayKey } from '@/features/work/days/calendar';
import { DateField } from '@/features/work/form/date-field';
import { freqLabel, isWeekly, lastDay, type RecurrenceDraft } from '@/features/work/repetition/recurrence';
import { WeekdayChips } from '@/features/work/repetition/recurrence-fields';
import { t } from '@/i18n/locale';
import { space, Text } from '@/ui';
import { Panel, SelectField } from '@/ui/form';

type RecurrenceRowsProps = {
  value: RecurrenceDraft;
  /** Null until it is set. */
  start: Date | null;
  onChange: (value: RecurrenceDraft) => void;
  onOpen: (page: 'frequency') => void;
};

/** How something repeats: how often, on which weekdays, and until when. */
export function RecurrenceRows({ value, start: chosen, onChange, onOpen }: RecurrenceRowsProps) {
  const start = chosen ?? new Date(Number.NaN);
  return (
    <Panel>
      <SelectField row="form" label={t('重复')} value={t(freqLabel(value))} onPress={() => onOpen('frequency')} />
      {isWeekly(value) && (
        <View style={styles.days}>
          <Text tone="secondary">{t('重复于')}</Text>
          <WeekdayChips value={value} start={start} onChange={onChange} />
        </View>
      )}
      {value.freq !== 'none' &&
        (value.until ? (
          <DateField
            clearable
            label={t('截止日期')}
            mode="date"
            value={parseDayKey(lastDay(value, start))}
            onChange={(day) => onChange({ ...value, until: day ? dayKey(day) : '' })}
          />
        ) : (
          <SelectField
            row="form"
            label={t('截止日期')}
            value={null}
            placeholder={t('不限')}
            onPress={() => onChange({ ...value, until: dayKey(chosen ?? new Date()) })}
          />
        ))}
    </Panel>
  );
}

const styles = StyleSheet.create({ days: { gap: space.m, paddingVertical: space.l } });
