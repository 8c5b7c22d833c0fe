import { t } from '@/i18n/locale';
import { Text } from '@/ui';
import { DateTimeField } from '@/ui/date-time-field';
import { CheckList, ChoiceField } from '@/ui/form';
import type { Window } from '../days/calendar';
import { durationLabel, durationOptions, endAfter, endLabel, minutesBetween } from './durations';

/** Tells when something ends, or that it can't end then. */
export function EndsAt({ start, end }: Window) {
  if (end <= start)
    return (
      <Text variant="label" tone="danger">
        {t('结束时间必须晚于开始时间')}
      </Text>
    );
  return (
    <Text variant="label" tone="tertiary">
      {t('结束于 {time}', { time: endLabel(start, end) })}
    </Text>
  );
}

/** When a meeting begins and how long it takes; moving its start keeps the length. */
export function MeetingTimeFields({ start, end, onChange }: Window & { onChange: (times: Window) => void }) {
  const minutes = minutesBetween(start, end);
  const take = (from: Date, length: number) => onChange({ start: from, end: endAfter(from, length) });
  return (
    <>
      <DateTimeField required label={t('开始时间')} value={start} onChange={(moved) => take(moved, minutes)} />
      <ChoiceField
        required
        label={t('时长')}
        hint={<EndsAt start={start} end={end} />}
        options={durationOptions(minutes).map((value) => ({ value, label: durationLabel(value) }))}
        value={minutes}
        onChange={(length) => take(start, length)}
      />
    </>
  );
}

type DurationListProps = { minutes: number; onSelect: (minutes: number) => void };

/** The lengths of a meeting as a page's list. */
export const DurationList = ({ minutes, onSelect }: DurationListProps) => (
  <CheckList
    options={durationOptions(minutes).map((value) => ({ value, label: durationLabel(value) }))}
    chosen={[minutes]}
    onPress={onSelect}
  />
);
