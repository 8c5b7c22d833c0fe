import Ionicons from '@expo/vector-icons/Ionicons';
import { router } from 'expo-router';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { ScheduleDto } from '@/contracts/schedules';
import { PillRoom } from '@/core/busy/pill-room';
import { openSchedule } from '@/core/links/navigation';
import { LoadState, ReadFailure } from '@/core/query/load-state';
import { useDebounced } from '@/core/query/use-debounced';
import { dayKey, type Period, rangeFor, shiftSelection, startOfDay } from '@/features/work/days/calendar';
import { useKindFilter } from '@/features/work/days/kind-filter.data';
import { itemsByDay, SOURCE_FILTERS, visibleItems } from '@/features/work/days/schedule-items';
import { t } from '@/i18n/locale';
import { Button, color, IconButton, radius, space, Text, usePullToRefresh } from '@/ui';
import { Segmented } from '@/ui/form';
import { useScheduleRange } from '../schedule.data';
import { Agenda } from './agenda';
import { CalendarGrid } from './calendar-grid';
import { dayLine, periodLabel } from './schedule-texts';

const openScheduleItem = ({ id }: ScheduleDto) => openSchedule(id);

/** Of this year, as others are named by their month. */
const widestWeek = () => new Date(new Date().getFullYear(), 11, 23);

/** What a day holds, of whatever kind. */
const itemsOf = (day: Date, items: readonly ScheduleDto[] = []): ScheduleDto[] =>
  [...itemsByDay(visibleItems(items, 'all'), day.getTime(), day.getTime()).values()].flat();

export type ScheduleViewProps = { selected: Date; onSelect: (day: Date) => void };

/** A week or month with its marks, and below it what the selected day holds. */
export function ScheduleView({ selected, onSelect }: ScheduleViewProps) {
  const [period, setPeriod] = useState<Period>('week');
  const [filter, setFilter] = useKindFilter();
  const range = rangeFor(period, selected);
  const list = useScheduleRange(range, selected);
  const refreshControl = usePullToRefresh(list.refetch);
  const days = itemsByDay(visibleItems(list.data ?? [], filter), range.from.getTime(), range.to.getTime());
  const ofDay = days.get(dayKey(selected)) ?? [];
  const all = filter === 'all' ? ofDay : itemsOf(selected, list.data);
  const isUnknown = !list.data;
  // Most periods are there at once, and a spinner between two of them would only flicker.
  const isSlow = useDebounced(isUnknown) && isUnknown;

  return (
    <ScrollView refreshControl={refreshControl} contentContainerStyle={styles.page}>
      <View style={styles.calendar}>
        <PeriodRow period={period} onPeriod={setPeriod} selected={selected} onSelect={onSelect} />
        <CalendarGrid period={period} selected={selected} days={days} onSelect={onSelect} />
      </View>
      <View style={styles.day}>
        <View style={styles.dayHead}>
          <Text variant="listTitle" role="heading" numberOfLines={1} style={styles.dayLine}>
            {dayLine(selected)}
          </Text>
          <Segmented
            compact
            label={t('事项类型筛选')}
            options={SOURCE_FILTERS.map(({ value, label }) => ({ value, label: t(label) }))}
            value={filter}
            onChange={setFilter}
          />
        </View>
        {isSlow && <LoadState query={list} />}
        {list.data && (
          <>
            <Agenda
              items={ofDay}
              hidden={{ place: t('全部'), count: all.length - ofDay.length, onOpen: () => setFilter('all') }}
              onOpen={openScheduleItem}
              onAdd={() => router.push({ pathname: '/schedules/new', params: { day: dayKey(selected) } })}
            />
            {/* That a day is free may have changed since. */}
            <ReadFailure query={{ ...list, isStandIn: list.isStandIn || !ofDay.length }} />
          </>
        )}
        <PillRoom />
      </View>
    </ScrollView>
  );
}

type PeriodRowProps = ScheduleViewProps & { period: Period; onPeriod: (period: Period) => void };

function PeriodRow({ period, onPeriod, selected, onSelect }: PeriodRowProps) {
  const turn = (count: number) => onSelect(shiftSelection(period, selected, count));
  return (
    <View style={styles.head}>
      <View style={[styles.group, styles.left]}>
        <IconButton
          label={t('上一段')}
          icon={<Ionicons name="chevron-back" size={20} color={color.textSecondary} />}
          onPress={() => turn(-1)}
        />
        <View style={styles.period}>
          <Text variant="value" role="heading" numberOfLines={1} style={styles.periodLabel}>
            {periodLabel(period, selected)}
          </Text>
          {/* Keeps the arrows in their places, whatever shows between them. */}
          <View aria-hidden style={styles.widest}>
            <Text variant="value" numberOfLines={1} style={styles.periodLabel}>
              {periodLabel('week', widestWeek())}
            </Text>
          </View>
        </View>
        <IconButton
          label={t('下一段')}
          icon={<Ionicons name="chevron-forward" size={20} color={color.textSecondary} />}
          onPress={() => turn(1)}
        />
      </View>
      <View style={[styles.group, styles.right]}>
        <Button
          compact
          variant="text"
          label={t('今日')}
          onPress={() => onSelect(startOfDay(new Date()))}
          style={styles.today}
        />
        <Segmented
          compact
          options={[
            { value: 'week', label: t('周') },
            { value: 'month', label: t('月') },
          ]}
          value={period}
          onChange={onPeriod}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { paddingBottom: space.xxl },
  calendar: {
    marginHorizontal: space.gutter,
    paddingBottom: space.m,
    borderRadius: radius.card,
    backgroundColor: color.surface,
  },
  // Large letters take a second line.
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', paddingVertical: space.xs },
  group: { flexDirection: 'row', alignItems: 'center' },
  left: { marginLeft: -space.s },
  right: { flexGrow: 1, justifyContent: 'flex-end', gap: space.xs, paddingRight: space.m },
  // The arrows have room enough around them.
  period: { flexShrink: 1, marginHorizontal: -12 },
  periodLabel: { fontWeight: '500', textAlign: 'center' },
  widest: { height: 0, overflow: 'hidden' },
  today: { paddingHorizontal: space.xs },
  day: { paddingHorizontal: space.gutter, paddingTop: space.xl },
  dayHead: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.m, paddingBottom: space.m },
  dayLine: { flexGrow: 1 },
});
