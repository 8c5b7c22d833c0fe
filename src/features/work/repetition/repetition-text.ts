import type { ScheduleDto } from '@/contracts/schedules';
import { clock, writtenDay } from '@/i18n/date-texts';
import { tText } from '@/i18n/locale';
import { addDays, dayKey, parseDayKey } from '../days/calendar';
import { atOfficeClock, officeClock, officeDaysAhead } from '../days/whole-days';

const DAY = /\d{4}-\d{2}-\d{2}/;
const CLOCK = /\d\d:\d\d/g;
const WEEKDAYS = '一二三四五六日';

const weekdaysLater = (names: string, days: number): string =>
  [...names.replaceAll('、', '')]
    .map((name) => (WEEKDAYS.indexOf(name) + days + 7) % 7)
    .sort()
    .map((at) => WEEKDAYS[at])
    .join('、');

/** What begins on the first there may begin on the last of the month before here. */
const monthdayLater = (day: string, days: number): string => String(((Number(day) + days + 30) % 31) + 1);

/**
 * What the site says of a repetition by the reader's clock, which may be on another day than the enterprise's at that
 * hour. Whole days have no start, and stay as they are.
 */
export function onOwnClock(rule: string, start: Date | null): string {
  if (!start || Number.isNaN(start.getTime())) return rule;
  const instantOf = (time: string) => atOfficeClock(`${officeClock(start).slice(0, 10)}T${time}`) ?? start;
  const [first] = rule.match(CLOCK) ?? [];
  const days = first ? -officeDaysAhead(instantOf(first)) : 0;
  const ownDays = days
    ? rule
        .replace(/(?<=周)[一二三四五六日](、[一二三四五六日])*/, (names) => weekdaysLater(names, days))
        .replace(/(?<=每月 )\d+(?= 日)/, (day) => monthdayLater(day, days))
        .replace(DAY, (day) => dayKey(addDays(parseDayKey(day)!, days)))
    : rule;
  return ownDays.replace(CLOCK, (time) => clock(instantOf(time)));
}

/**
 * How something repeats and, in brackets behind it, until when: 每周一 09:00（至 2027-03-01）. Nobody but the site
 * writes this, so even a text as short as 每天 09:00 is surely its own.
 */
export function repetitionText(label: string | null | undefined): string {
  const [rule = '', ...ends] = (label ?? '').split(/(?=（)/);
  const translate = (text: string) => tText(text, { trusted: true });
  const end = ends.map(translate).join('');
  return rule.split(' · ').map(translate).join(' · ') + end.replace(DAY, (day) => writtenDay(day));
}

type Repeated = Pick<ScheduleDto, 'recurrenceLabel' | 'startAt'> & { allDay?: boolean };

/** How an item of the calendar or a meeting repeats, if it does. */
export const itemRepetition = ({ recurrenceLabel, startAt, allDay }: Repeated): string =>
  repetitionText(recurrenceLabel && onOwnClock(recurrenceLabel, allDay ? null : new Date(startAt)));
