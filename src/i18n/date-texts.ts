import type { Seconds } from '@/contracts/units';
import { getLocale, t } from './locale';
import { NAMES_MONTHS } from './ui-locale';

/** An instant as the site sends it, or a date. */
export type Moment = string | Date;

/** Monday first; pass them through `t`. */
export const WEEK_LABELS = ['周一', '周二', '周三', '周四', '周五', '周六', '周日'] as const;

export const pad2 = (value: number): string => String(value).padStart(2, '0');
export const sameDay = (a: Date, b: Date): boolean => a.toDateString() === b.toDateString();
const dayBefore = (date: Date): Date => new Date(date.getFullYear(), date.getMonth(), date.getDate() - 1);

/** Stands for a time that can't be read. */
const DAMAGED = '—';
const isDamaged = (date: Date): boolean => Number.isNaN(date.getTime());

/** The local time as "HH:mm", alike in every language. */
export function clock(moment: Moment): string {
  const date = new Date(moment);
  return isDamaged(date) ? DAMAGED : `${pad2(date.getHours())}:${pad2(date.getMinutes())}`;
}

const isThisYear = (date: Date, now = new Date()): boolean => date.getFullYear() === now.getFullYear();

/** Names the year where it isn't this one, as every text for a day does. */
export function monthDay(date: Date, now?: Date): string {
  if (isDamaged(date)) return DAMAGED;
  return t(isThisYear(date, now) ? '{m}月{d}日' : '{y}年{m}月{d}日', dayParts(date));
}

export const weekdayLabel = (date: Date): string => t(WEEK_LABELS[(date.getDay() + 6) % 7]!);

/** "6月3日(周三)" in Chinese, "Wed, Jun 3" in English. */
export function dayWithWeekday(date: Date): string {
  const day = t('{m}月{d}日({weekday})', { ...dayParts(date), weekday: weekdayLabel(date) });
  return isThisYear(date) ? day : t('{y}年 {day}', { y: date.getFullYear(), day });
}

/** A day and a time or a span of times, both as they are shown. */
export const dayAndTime = (date: string, time: string): string => (date ? t('{date} {time}', { date, time }) : time);

/** What a date or date-time field shows. */
export const pickerValue = (date: Date, withTime = true): string =>
  withTime ? dayAndTime(dayWithWeekday(date), clock(date)) : dayWithWeekday(date);

/** A day that Chinese writes in numbers; English names its month. */
export const numericDay = (date: Date, numbers: string, now?: Date): string =>
  NAMES_MONTHS[getLocale()] ? monthDay(date, now) : numbers;

/** The numbers of a day, with the year where it isn't this one. */
function numbersOf(date: Date, now?: Date, write: (part: number) => string = String): string {
  const [y, ...monthAndDay] = [date.getFullYear(), date.getMonth() + 1, date.getDate()].map(write);
  return (isThisYear(date, now) ? monthAndDay : [y, ...monthAndDay]).join('-');
}

/** "03-09" in Chinese, "Mar 9" in English, and a dash for a damaged time. */
export function shortDate(moment: Moment, now = new Date()): string {
  const date = new Date(moment);
  if (isDamaged(date)) return DAMAGED;
  return numericDay(date, numbersOf(date, now, pad2), now);
}

/** "03-09 14:30" in Chinese, "Mar 9, 14:30" in English, and a dash for a damaged time. */
export function shortTime(moment: Moment, now = new Date()): string {
  const day = shortDate(moment, now);
  return day === DAMAGED ? day : dayAndTime(day, clock(moment));
}

/** The day with which a text of the site begins, as in "2026-06-03", wherever the device is. */
export function writtenDay(text: string, numbers = text.slice(0, 10)): string {
  return text && numericDay(new Date(`${text.slice(0, 10)}T00:00`), numbers);
}

/** The reader's own day of an instant: "2026-06-03" in Chinese, "Jun 3" in English. */
export function ownDay(moment: Moment): string {
  const date = new Date(moment);
  if (isDamaged(date)) return '';
  return numericDay(date, [date.getFullYear(), pad2(date.getMonth() + 1), pad2(date.getDate())].join('-'));
}

/** "2026-06-03 14:30" in Chinese, "Jun 3, 14:30" in English. */
export const formatDateTime = (moment: Moment): string => dayAndTime(ownDay(moment), clock(moment));

/** The same with seconds. */
export const formatSecond = (moment: Moment): string =>
  `${formatDateTime(moment)}:${pad2(new Date(moment).getSeconds())}`;

/** How long something has lasted: "05:09", and "1:02:05" from an hour on. */
export function formatClock(seconds: Seconds): string {
  const whole = Math.max(0, Math.floor(seconds));
  const minutes = Math.floor(whole / 60);
  const rest = pad2(whole % 60);
  return minutes < 60 ? `${pad2(minutes)}:${rest}` : `${Math.floor(minutes / 60)}:${pad2(minutes % 60)}:${rest}`;
}

/** "3-9" in Chinese, "Mar 9" in English. */
const listDay = (date: Date, now: Date): string => numericDay(date, numbersOf(date, now), now);

/** The time at the end of a list row: just now, the clock, yesterday, then the day. */
export function formatListTime(moment: Moment | null | undefined, now = new Date()): string {
  const date = new Date(moment ?? Number.NaN);
  if (isDamaged(date)) return '';
  if (now.getTime() - date.getTime() < 60_000) return t('刚刚');
  if (sameDay(date, now)) return clock(date);
  return sameDay(date, dayBefore(now)) ? t('昨天') : listDay(date, now);
}

/** A message's time: the clock, with the day before it unless that is today. */
export function formatMessageTime(moment: Moment, now = new Date()): string {
  const date = new Date(moment);
  if (isDamaged(date)) return '';
  return sameDay(date, now) ? clock(date) : dayAndTime(listDay(date, now), clock(date));
}

/** A day with its time, as short as it can be said today. */
export function formatDay(date: Date, now = new Date()): string {
  const time = clock(date);
  if (sameDay(date, now)) return t('今天 {time}', { time });
  if (sameDay(date, dayBefore(now))) return t('昨天 {time}', { time });
  if (isThisYear(date, now)) return t('{m}月{d}日 {time}', dayParts(date));
  return fullTime(date);
}

export const fullTime = (date: Date): string =>
  isDamaged(date) ? DAMAGED : t('{y}年{m}月{d}日 {time}', dayParts(date));

const dayParts = (date: Date) => ({
  y: date.getFullYear(),
  m: date.getMonth() + 1,
  d: date.getDate(),
  time: clock(date),
});
