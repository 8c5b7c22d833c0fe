import { type RecurrenceFreq, type RecurrenceRule, RecurrenceScope } from '@/contracts/schedules';
import { addDays, dayKey, parseDayKey, startOfDay } from '../days/calendar';
import { officeDaysAhead, onOfficeClock } from '../days/whole-days';

/** A repetition while a form holds it. What the frequency has no use for stays, in case it is changed back. */
export type RecurrenceDraft = {
  freq: RecurrenceFreq | 'none';
  /** 1 is Monday, 7 is Sunday; none stands for the weekday of the start. */
  weekdays: readonly number[];
  /** The last day as a day key, or empty for no end. */
  until: string;
};

export const EMPTY_RECURRENCE: RecurrenceDraft = { freq: 'none', weekdays: [], until: '' };

/** The labels are keys for `t`. */
export const FREQ_OPTIONS: readonly { value: RecurrenceDraft['freq']; label: string }[] = [
  { value: 'none', label: '不重复' },
  { value: 'daily', label: '每天' },
  { value: 'weekly', label: '每周' },
  { value: 'biweekly', label: '每两周' },
  { value: 'monthly', label: '每月' },
];

/** A newer site may know more of them. */
export const freqLabel = ({ freq }: RecurrenceDraft): string =>
  FREQ_OPTIONS.find(({ value }) => value === freq)?.label ?? '不重复';

/** Which items of a series a change can reach, in the order in which people choose. */
export const SCOPES = RecurrenceScope.options;

/** 1 is Monday, 7 is Sunday; a date that is none counts as a Monday. */
const isoWeekday = (date: Date): number => ((date.getDay() + 6) % 7) + 1 || 1;

export const isWeekly = ({ freq }: RecurrenceDraft): boolean => freq === 'weekly' || freq === 'biweekly';

export const pickedWeekdays = ({ weekdays }: RecurrenceDraft, start: Date): readonly number[] =>
  weekdays.length ? weekdays : [isoWeekday(start)];

/** Whether the first of a series stands on the day from which the site counts it. */
export const beginsOn = ({ weekdays }: RecurrenceRule, start: Date): boolean =>
  weekdays?.includes(isoWeekday(onOfficeClock(start))) ?? true;

/** Adds or removes a weekday. The last one stays, and no longer follows the start. */
export function toggleWeekday(draft: RecurrenceDraft, weekday: number, start: Date): RecurrenceDraft {
  const picked = pickedWeekdays(draft, start);
  const others = picked.filter((one) => one !== weekday);
  if (others.length === picked.length) return { ...draft, weekdays: [...picked, weekday].sort((a, b) => a - b) };
  return { ...draft, weekdays: others.length ? others : picked };
}

/** The last day, or empty. The start may have been moved beyond it since it was chosen, and takes it along. */
export function lastDay({ until }: RecurrenceDraft, start: Date): string {
  const chosen = parseDayKey(until);
  return chosen && chosen < startOfDay(start) ? dayKey(start) : until;
}

type Days = { weekdays?: readonly number[]; until?: string };

/** The weekdays and the last day of a repetition so many days later, or earlier. */
export function daysLater({ weekdays = [], until }: Days, days: number) {
  const last = parseDayKey(until ?? '');
  return {
    weekdays: weekdays.map((day) => ((day + days + 6) % 7) + 1).sort(),
    until: last ? dayKey(addDays(last, days)) : '',
  };
}

/**
 * What is sent; nothing for what happens once. At the start's hour the site may be on another day than the device, and
 * so are all days of the repetition. Only whole days are the same for both.
 */
export function toRecurrenceRule(draft: RecurrenceDraft, start: Date, isWholeDay = false): RecurrenceRule | undefined {
  const { freq } = draft;
  if (freq === 'none') return undefined;
  const ownDays = { weekdays: draft.weekdays, until: lastDay(draft, start) };
  const { weekdays, until } = daysLater(ownDays, isWholeDay ? 0 : officeDaysAhead(start));
  return {
    freq,
    // While nobody has picked any, the site takes the start's own.
    ...(isWeekly(draft) && weekdays.length && { weekdays }),
    ...(until && { until }),
  };
}
