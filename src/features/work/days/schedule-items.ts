import type { ScheduleDto } from '@/contracts/schedules';
import { oncePer } from '@/core/once-per';
import { sameDay } from '@/i18n/date-texts';
import type { Option } from '@/ui';
import { addDays, dayKey, startOfDay } from './calendar';
import { wholeDaysOf } from './whole-days';

/** What an item stands for in the calendar. Approvals, too, show as schedule items. */
export type ItemKind = 'schedule' | 'meeting';
export type KindFilter = ItemKind | 'all';

/** The labels are keys for `t`. */
export const SOURCE_FILTERS: readonly Option<KindFilter>[] = [
  { value: 'all', label: '全部' },
  { value: 'schedule', label: '日程' },
  { value: 'meeting', label: '会议' },
];

/** How many items a day of the grid marks one by one. */
const MAX_DAY_MARKS = 3;

export const kindOf = ({ source }: ScheduleDto): ItemKind => (source === 'meeting' ? 'meeting' : 'schedule');

export const isApprovalProjection = ({ source }: ScheduleDto): boolean => source === 'approval';

/** Copies of meetings and approvals are changed where they come from. */
export const isEditable = ({ source, status }: ScheduleDto): boolean => source === 'personal' && status === 'active';

export const TIME_STATES = {
  completed: { key: 'completed', label: '已结束' },
  in_progress: { key: 'in_progress', label: '进行中' },
  pending: { key: 'pending', label: '待开始' },
} as const;

export type TimeState = (typeof TIME_STATES)[keyof typeof TIME_STATES];

const instantsOf = oncePer(({ startAt, endAt }: ScheduleDto) => ({
  start: Date.parse(startAt),
  end: Date.parse(endAt),
}));

/** When an item begins and ends here. */
export function spanOf(item: ScheduleDto): { start: number; end: number } {
  const { start, end } = instantsOf(item);
  return item.allDay ? wholeDaysOf(start, end) : { start, end };
}

/** Where an item stands at a moment; the label is a key for `t`. */
export function statusOf(item: ScheduleDto, now = Date.now()): TimeState {
  const { start, end } = spanOf(item);
  if (end < now) return TIME_STATES.completed;
  return start <= now ? TIME_STATES.in_progress : TIME_STATES.pending;
}

/** An end at midnight belongs to the day that begins there. */
export function isMultiDay(item: ScheduleDto): boolean {
  const { start, end } = spanOf(item);
  return !sameDay(new Date(start), new Date(end));
}

/** What the calendar shows. */
export const visibleItems = (items: readonly ScheduleDto[], filter: KindFilter): ScheduleDto[] =>
  items.filter((item) => item.status === 'active' && (filter === 'all' || kindOf(item) === filter));

/**
 * The items of every day between two moments, by day key, in order: a month asks once, and each of its days takes its
 * own. The moments are numbers, which let a screen see that they are still the same.
 */
export function itemsByDay(items: readonly ScheduleDto[], from: number, to: number): Map<string, ScheduleDto[]> {
  const days: { from: number; next: number; key: string; items: ScheduleDto[] }[] = [];
  for (let day = startOfDay(new Date(from)); day.getTime() <= to; day = addDays(day, 1))
    days.push({ from: day.getTime(), next: addDays(day, 1).getTime(), key: dayKey(day), items: [] });

  let first = 0;
  for (const item of [...items].sort((a, b) => spanOf(a).start - spanOf(b).start)) {
    const { start, end } = spanOf(item);
    while (first < days.length && days[first]!.next <= start) first += 1;
    for (let at = first; at < days.length && days[at]!.from <= end; at++) days[at]!.items.push(item);
  }
  return new Map(days.map((day) => [day.key, day.items]));
}

/**
 * The kinds to mark below a day of the grid, and how many of its items are left over. In a narrow grid their number takes
 * the room of one mark, and one of two digits that of one more.
 */
export function dayMarks(ofDay: readonly ScheduleDto[], isNarrow = false) {
  const most = isNarrow && ofDay.length > MAX_DAY_MARKS ? MAX_DAY_MARKS - 1 : MAX_DAY_MARKS;
  const max = ofDay.length - most > 9 ? most - 1 : most;
  return { marks: ofDay.slice(0, max).map(kindOf), overflow: Math.max(0, ofDay.length - max) };
}

/** The two lists below the calendar. */
export const agendaSections = (ofDay: readonly ScheduleDto[]) => ({
  personal: ofDay.filter((item) => kindOf(item) === 'schedule'),
  meetings: ofDay.filter((item) => kindOf(item) === 'meeting'),
});

export type CachedList = { data: readonly ScheduleDto[] | undefined; updatedAt: number };

/** An item out of several lists, as the one that was fetched last has it. */
export function findInLists(lists: readonly CachedList[], id: string): ScheduleDto | null {
  let best: { item: ScheduleDto; updatedAt: number } | null = null;
  for (const { data, updatedAt } of lists) {
    const item = data?.find((one) => one.id === id);
    if (item && updatedAt > (best?.updatedAt ?? -1)) best = { item, updatedAt };
  }
  return best?.item ?? null;
}
