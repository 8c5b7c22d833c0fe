import { clock, dayAndTime, formatDateTime, monthDay, sameDay, shortTime } from '@/i18n/date-texts';
import { atOfficeClock } from './whole-days';

// Cards say "2027-03-01 15:00 - 16:00", what tells of a change "03-01 15:00", and a log "3月1日 15:00".
const DAY = String.raw`(?:\d{4}-)?\d\d-\d\d|(?:\d{4}年)?\d{1,2}月\d{1,2}日`;
const TIME = String.raw`(?<![\d-])(${DAY}) (\d\d:\d\d)(?: - (?:(${DAY}) )?(\d\d:\d\d))?(?![\d:])`;
const EACH_TIME = new RegExp(TIME, 'g');
const ONLY_TIME = new RegExp(`^${TIME}$`);
/** All from a time on end in " – …". */
const TIME_AT_END = new RegExp(` ${TIME}(?=( – …)?$)`);

/** The instant that is meant; of a day without its year, the one closest to another date. */
function instantOf(day: string, time: string, near: Date): Date | null {
  const numbers = day.match(/\d+/g)!.map((part) => part.padStart(2, '0'));
  const years = numbers.length === 3 ? [numbers.shift()] : [-1, 0, 1].map((step) => near.getFullYear() + step);
  const distance = (date: Date) => Math.abs(date.getTime() - near.getTime());
  const found = years.flatMap((year) => atOfficeClock(`${[year, ...numbers].join('-')}T${time}`) ?? []);
  return found.sort((a, b) => distance(a) - distance(b))[0] ?? null;
}

/** Says a time in the same way as the site has written its day, of which the year may be a guess here. */
function inStyleOf(day: string, date: Date): string {
  const ofThatYear = /\d{4}/.test(day) ? undefined : date;
  if (day.includes('月')) return dayAndTime(monthDay(date, ofThatYear), clock(date));
  return ofThatYear ? shortTime(date, ofThatYear) : formatDateTime(date);
}

/** A sentence of the site's own, with its times as the reader's clock shows them. */
export const ownTimes = (text: string, near = new Date()): string =>
  text.replace(EACH_TIME, (written, day: string, time: string, lastDay: string | undefined, until?: string) => {
    const start = instantOf(day, time, near);
    const end = until && instantOf(lastDay ?? day, until, near);
    if (!start || end === null) return written;
    const last = end && (sameDay(start, end) ? clock(end) : inStyleOf(day, end));
    return [inStyleOf(day, start), last].filter(Boolean).join(' - ');
  });

/** The same where the text is nothing but a time or a span of times: others that hold one are people's. */
export const timesText = (text: string): string => (ONLY_TIME.test(text) ? ownTimes(text) : text);

/** What the site fills into its sentences. Behind a name it may say which one of several it means. */
const FILLED: Record<string, RegExp> = {
  title: TIME_AT_END,
  from: EACH_TIME,
  to: EACH_TIME,
  at: EACH_TIME,
  until: EACH_TIME,
};

/** The same with its times as the reader's clock shows them, of what was written at some time. */
export function ownParams(params: Record<string, unknown> = {}, writtenAt: string): Record<string, unknown> {
  const near = new Date(writtenAt);
  const own = Object.entries(params).map(([name, value]) => {
    const times = Object.hasOwn(FILLED, name) && typeof value === 'string' && FILLED[name];
    return [name, times ? value.replace(times, (time) => ownTimes(time, near)) : value];
  });
  return Object.fromEntries(own);
}

/** From when to when something lasts of which the site has written only that; null for whole days. */
export function spanOf(text: string): { start: Date; end: Date } | null {
  const [, day = '', time = '', lastDay = day, until = time] = ONLY_TIME.exec(text) ?? [];
  const start = day ? instantOf(day, time, new Date()) : null;
  const end = day ? instantOf(lastDay, until, new Date()) : null;
  return start && end && { start, end };
}
