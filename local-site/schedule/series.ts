import type { RecurrenceRule, RecurrenceScope, ScheduleDto } from '@/contracts/schedules';
import { Problem } from '../http';
import { dayAfter, dayOf, momentOf, movedBy, officeClock, timeOf } from '../moments';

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

export function labelOf({ freq, weekdays }: RecurrenceRule, startAt: string): string {
  const days = (weekdays ?? [weekdayOf(dayOf(startAt))]).map((day) => WEEKDAYS[day - 1]).join('、');
  const often = {
    daily: '每天',
    weekly: `每周${days}`,
    biweekly: `每两周周${days}`,
    monthly: `每月 ${Number(dayOf(startAt).slice(8))} 日`,
  };
  return `${often[freq]} ${timeOf(startAt)}`;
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
  const weekdays = item.recurrence.weekdays?.map((day) => ((day - 1 + days) % 7) + 1).sort();
  const recurrence = { ...item.recurrence, ...(weekdays && { weekdays }) };
  return { startAt, endAt, recurrence, recurrenceLabel: labelOf(recurrence, startAt) };
}

/** What calling off leaves of each: one alone repeats no longer, or its series would seem to have ended. */
export const calledOff = (reached: readonly InSeries[], cancelReason: string | null) => ({
  status: 'cancelled' as const,
  cancelReason,
  ...(reached.length === 1 && { recurrence: null, recurrenceLabel: null }),
});
