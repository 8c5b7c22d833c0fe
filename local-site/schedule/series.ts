import type { RecurrenceRule, RecurrenceScope, ScheduleDto } from '@/contracts/schedules';
import { Problem } from '../http';
import { dayOf, timeOf } from '../moments';

const DAY_MS = 86_400_000;
/** How far ahead the site plans. */
const DAYS_AHEAD = 182;
const WEEKDAYS = '一二三四五六日';

/** 1 is Monday, 7 is Sunday. */
const weekdayOf = (moment: string): number => new Date(`${dayOf(moment)}T00:00Z`).getUTCDay() || 7;
/** A moment so much later, or earlier. */
export const moved = (moment: string, ms: number): string => new Date(Date.parse(moment) + ms).toISOString();

const dayOfMonth = (moment: string): string => dayOf(moment).slice(8);

/** When each item of a series begins. */
export function startsOf(rule: RecurrenceRule, startAt: string): string[] {
  const { freq, until, count = Number.POSITIVE_INFINITY, weekdays = [weekdayOf(startAt)] } = rule;
  const starts: string[] = [];
  for (let days = 0; days <= DAYS_AHEAD && starts.length < count; days++) {
    const moment = new Date(Date.parse(startAt) + days * DAY_MS).toISOString();
    if (until && dayOf(moment) > until.slice(0, 10)) break;
    const week = Math.floor((days + weekdayOf(startAt) - 1) / 7);
    const isDue = {
      daily: true,
      weekly: weekdays.includes(weekdayOf(moment)),
      biweekly: week % 2 === 0 && weekdays.includes(weekdayOf(moment)),
      monthly: dayOfMonth(moment) === dayOfMonth(startAt),
    };
    if (isDue[freq]) starts.push(moment);
  }
  if (!starts.length) throw new Problem(400, 'VALIDATION_FAILED', '截止日期之前没有任何一次，请调整重复规则');
  return starts;
}

export function labelOf({ freq, weekdays }: RecurrenceRule, startAt: string): string {
  const days = (weekdays ?? [weekdayOf(startAt)]).map((day) => WEEKDAYS[day - 1]).join('、');
  const often = {
    daily: '每天',
    weekly: `每周${days}`,
    biweekly: `每两周周${days}`,
    monthly: `每月 ${Number(dayOfMonth(startAt))} 日`,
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
  const startAt = moved(item.startAt, Date.parse(now.startAt) - Date.parse(before.startAt));
  const endAt = moved(item.endAt, Date.parse(now.endAt) - Date.parse(before.endAt));
  if (isAlone || !item.recurrence) return { startAt, endAt };
  const days = weekdayOf(startAt) - weekdayOf(item.startAt) + 7;
  const weekdays = item.recurrence.weekdays?.map((day) => ((day - 1 + days) % 7) + 1).sort();
  const recurrence = { ...item.recurrence, ...(weekdays && { weekdays }) };
  return { startAt, endAt, recurrence, recurrenceLabel: labelOf(recurrence, startAt) };
}
