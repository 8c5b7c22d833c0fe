import type { RecurrenceRule } from '@/contracts/schedules';
import { Problem } from '../http';
import { dayOf, timeOf } from '../moments';

const DAY_MS = 86_400_000;
/** How far ahead the site plans. */
const DAYS_AHEAD = 182;
const WEEKDAYS = '一二三四五六日';

/** 1 is Monday, 7 is Sunday. */
const weekdayOf = (moment: string): number => new Date(`${dayOf(moment)}T00:00Z`).getUTCDay() || 7;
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
