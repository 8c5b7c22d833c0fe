import type { RecurrenceRule, RecurrenceScope, ScheduleDto } from '@/contracts/schedules';
import { Problem } from '../http';
import { dayAfter, dayOf, momentOf, movedBy, officeClock, toldClock } from '../moments';

/** How far ahead the site plans. */
const DAYS_AHEAD = 182;
const WEEKDAYS = '一二三四五六日';

/** 1 is Monday, 7 is Sunday. */
const weekdayOf = (day: string): number => new Date(day).getUTCDay() || 7;

/** When each item of a series begins. */
export function startsOf(rule: RecurrenceRule, startAt: string): string[] {
  const [first, time] = officeClock(startAt).split('T') as [string, string];
  const { freq, until, count = Number.POSITIVE_INFINITY, weekdays = [weekdayOf(first)] } = rule;
  const starts: string[] = [];
  for (let days = 0; days <= DAYS_AHEAD && starts.length < count; days++) {
    const day = dayAfter(first, days);
    if (until && day > until.slice(0, 10)) break;
    const week = Math.floor((days + weekdayOf(first) - 1) / 7);
    const isDue = {
      daily: true,
      weekly: weekdays.includes(weekdayOf(day)),
      biweekly: week % 2 === 0 && weekdays.includes(weekdayOf(day)),
      monthly: day.slice(8) === first.slice(8),
    };
    if (isDue[freq]) starts.push(momentOf(`${day}T${time}`));
  }
  if (!starts.length) throw new Problem(400, 'VALIDATION_FAILED', '截止日期之前没有任何一次，请调整重复规则');
  return starts;
}

/** How many days the calendar of which the app is told is ahead of the company's at a moment. */
const daysTold = (moment: string): number =>
  (Date.parse(toldClock(moment).slice(0, 10)) - Date.parse(dayOf(moment))) / 86_400_000;

const weekdaysLater = (weekdays: number[], days: number): number[] =>
  weekdays.map((day) => ((day + days + 6) % 7) + 1).sort();

/** A rule on the company's days out of one as the app tells it, or the other way round. */
export function onDaysOf(reader: 'company' | 'app', rule: RecurrenceRule, startAt: string): RecurrenceRule {
  const { weekdays, until } = rule;
  const days = reader === 'app' ? daysTold(startAt) : -daysTold(startAt);
  return {
    ...rule,
    ...(weekdays && { weekdays: weekdaysLater(weekdays, days) }),
    ...(until && { until: dayAfter(until.slice(0, 10), days) }),
  };
}

export function labelOf(rule: RecurrenceRule, startAt: string): string {
  const { freq, weekdays } = onDaysOf('app', rule, startAt);
  const [first = '', time] = toldClock(startAt).split('T');
  const days = (weekdays ?? [weekdayOf(first)]).map((day) => WEEKDAYS[day - 1]).join('、');
  const often = {
    daily: '每天',
    weekly: `每周${days}`,
    biweekly: `每两周周${days}`,
    monthly: `每月 ${Number(first.slice(8))} 日`,
  };
  return `${often[freq]} ${time}`;
}

type InSeries = Pick<ScheduleDto, 'seriesId' | 'status' | 'startAt' | 'endAt' | 'recurrence'>;

/** What a change to an item reaches of its series. */
export function reachedFrom<Item extends InSeries>(
  items: readonly Item[],
  item: Item,
  scope: RecurrenceScope = 'this',
): Item[] {
  if (scope === 'this' || !item.seriesId) return [item];
  return items.filter(
    ({ seriesId, status, startAt }) =>
      seriesId === item.seriesId && status === item.status && (scope === 'all' || startAt >= item.startAt),
  );
}

/** Moves an item by as much as the one that was changed; with others of its series, the words for how it repeats, too. */
export function movedWith(
  item: InSeries,
  before: InSeries,
  now: Pick<InSeries, 'startAt' | 'endAt'>,
  isAlone: boolean,
) {
  const clocks = (moment: string) => Date.parse(`${officeClock(moment)}Z`);
  const startAt = movedBy(item.startAt, clocks(now.startAt) - clocks(before.startAt));
  const endAt = movedBy(item.endAt, clocks(now.endAt) - clocks(before.endAt));
  if (isAlone || !item.recurrence) return { startAt, endAt };
  const days = weekdayOf(dayOf(startAt)) - weekdayOf(dayOf(item.startAt)) + 7;
  const { weekdays } = item.recurrence;
  const recurrence = { ...item.recurrence, ...(weekdays && { weekdays: weekdaysLater(weekdays, days) }) };
  return { startAt, endAt, recurrence, recurrenceLabel: labelOf(recurrence, startAt) };
}

/** What calling off leaves of each: one alone repeats no longer, or its series would seem to have ended. */
export const calledOff = (reached: readonly InSeries[], cancelReason: string | null) => ({
  status: 'cancelled' as const,
  cancelReason,
  ...(reached.length === 1 && { recurrence: null, recurrenceLabel: null }),
});
