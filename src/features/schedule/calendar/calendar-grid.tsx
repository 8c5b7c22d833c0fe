import { memo } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { ScheduleDto } from '@/contracts/schedules';
import { dayKey, monthWeeks, type Period, weekDays } from '@/features/work/days/calendar';
import { dayMarks } from '@/features/work/days/schedule-items';
import { sameDay, WEEK_LABELS } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { color, inOneLine, Pressable, radius, Subject, space, Text } from '@/ui';
import { Marks } from './marks';
import { dayLine } from './schedule-texts';
import { useToday } from './today.data';

const NOTHING: readonly ScheduleDto[] = [];

export type CalendarGridProps = {
  period: Period;
  selected: Date;
  /** What stands on each day, by day key. */
  days: ReadonlyMap<string, readonly ScheduleDto[]>;
  onSelect: (day: Date) => void;
};

/** On a narrower screen the marks of busy days would run into each other. */
const NARROW = 380;

/** The week or month around the selected day. */
export function CalendarGrid({ period, selected, days, onSelect }: CalendarGridProps) {
  const today = useToday();
  const isNarrow = useWindowDimensions().width < NARROW;
  const weeks = period === 'week' ? [weekDays(selected)] : monthWeeks(selected);
  const isBeside = (day: Date) => period === 'month' && day.getMonth() !== selected.getMonth();
  return (
    <View style={styles.grid}>
      {/* Each day says its own. */}
      <View aria-hidden style={styles.week}>
        {WEEK_LABELS.map((label) => (
          <Text key={label} variant="label" tone="tertiary" numberOfLines={1} style={styles.weekday}>
            {t(label)}
          </Text>
        ))}
      </View>
      {weeks.map((week, row) => (
        <View key={row} style={styles.week}>
          {week.map((day, column) => (
            // By place, so that another month fills the same cells.
            <Subject key={column} value={day.getTime()}>
              <DayCell
                time={day.getTime()}
                items={days.get(dayKey(day)) ?? NOTHING}
                beside={isBeside(day)}
                narrow={isNarrow}
                selected={sameDay(day, selected)}
                today={sameDay(day, today)}
                onSelect={onSelect}
              />
            </Subject>
          ))}
        </View>
      ))}
    </View>
  );
}

type DayCellProps = {
  /** The day's midnight, as a number: two dates never compare as equal. */
  time: number;
  items: readonly ScheduleDto[];
  /** Belongs to the month before or after. */
  beside: boolean;
  narrow: boolean;
  selected: boolean;
  today: boolean;
  onSelect: (day: Date) => void;
};

const DayCell = memo(function DayCell({ time, items, beside, narrow, selected, today, onSelect }: DayCellProps) {
  const day = new Date(time);
  const { marks, overflow } = dayMarks(beside ? NOTHING : items, narrow);
  const count = marks.length + overflow;
  const tone = selected ? 'inverse' : today ? 'brand' : beside ? 'tertiary' : 'primary';
  return (
    <Pressable
      role="button"
      aria-selected={selected}
      accessibilityLabel={inOneLine(dayLine(day), count > 0 && t('{n} 项', { n: count }))}
      onPress={() => onSelect(day)}
      style={({ pressed }) => [styles.cell, pressed && styles.pressed]}
    >
      <View style={[styles.number, selected && styles.selected]}>
        <Text variant="listTitle" tone={tone} style={[styles.digits, (selected || today) && styles.strong]}>
          {day.getDate()}
        </Text>
      </View>
      <Marks kinds={marks.join(' ')} overflow={overflow} />
    </Pressable>
  );
});

const styles = StyleSheet.create({
  grid: { paddingHorizontal: space.m },
  week: { flexDirection: 'row' },
  weekday: { flex: 1, paddingVertical: space.xs, textAlign: 'center' },
  cell: { flex: 1, alignItems: 'center', paddingVertical: space.xxs, borderRadius: radius.control },
  pressed: { backgroundColor: color.bgHover },
  number: { width: 34, height: 34, alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
  selected: { backgroundColor: color.brand },
  digits: { fontWeight: '400', fontVariant: ['tabular-nums'] },
  strong: { fontWeight: '700' },
});
