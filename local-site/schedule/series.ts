import type { RecurrenceRule, RecurrenceScope, ScheduleDto } from '@/contracts/schedules';
import { Problem } from '../http';
import { dayAfter, dayOf, momentOf, movedBy, officeClock, toldClock } from '../moments';

/** How far ahead the site plans. */
const DAYS_AHEAD = 182;
const DAY_MS = 86_400_000;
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
  (Date.parse(toldClock(moment).slice(0, 10)) - Date.parse(dayOf(moment))) / DAY_MS;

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
  const { freq, weekdays, until } = onDaysOf('app', rule, startAt);
  const [first = '', time] = toldClock(startAt).split('T');
  const days = (weekdays ?? [weekdayOf(first)]).map((day) => WEEKDAYS[day - 1]).join('、');
  const often = {
    daily: '每天',
    weekly: `每周${days}`,
    biweekly: `每两周周${days}`,
    monthly: `每月 ${Number(first.slice(8))} 日`,
  };
  return `${often[freq]} ${time}${until ? `（至 ${until}）` : ''}`;
}

type Span = Pick<ScheduleDto, 'startAt' | 'endAt'>;
type InSeries = Span &
  Pick<ScheduleDto, 'seriesId' | 'status' | 'recurrence' | 'recurrenceLabel'> & {
    /** Where it would stand if nobody had given it a time of its own. */
    movedFrom?: Span;
  };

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

const clockOf = (moment: string): string => officeClock(moment).slice(11);
const clocks = (moment: string): number => Date.parse(`${officeClock(moment)}Z`);
/** On the company's clocks: a day counts as one, also when they change. */
const lengthOf = ({ startAt, endAt }: Span): number => clocks(endAt) - clocks(startAt);

/**
 * Where items of a series stand once one of them has been moved, and how they repeat then. Each takes on the new hour
 * and length, but for those to which somebody has given a time of their own. To another day only the same day of the
 * week goes along, or all that don't repeat by the week; a short way over midnight is another hour for all of them.
 */
export function movedWith(reached: readonly InSeries[], before: Span, now: Span): (Span & Partial<InSeries>)[] {
  const isMoved = now.startAt !== before.startAt || now.endAt !== before.endAt;
  const [only, ...others] = reached;
  if (!others.length) {
    const { startAt, endAt } = only?.movedFrom ?? before;
    const isBack = now.startAt === startAt && now.endAt === endAt;
    return [{ ...now, movedFrom: only?.seriesId && !isBack ? { startAt, endAt } : undefined }];
  }
  const days = Math.round((Date.parse(dayOf(now.startAt)) - Date.parse(dayOf(before.startAt))) / DAY_MS);
  const [weekday, clock, length] = [weekdayOf(dayOf(before.startAt)), clockOf(now.startAt), lengthOf(now)];
  const isRetimed = clock !== clockOf(before.startAt);
  const isResized = length !== lengthOf(before);
  const isSameNight = Math.abs(clocks(now.startAt) - clocks(before.startAt)) < DAY_MS / 4;
  const along = (span: Span, freq?: RecurrenceRule['freq']): Span => {
    const day = dayOf(span.startAt);
    const keepsDay = !isSameNight && /weekly$/.test(freq ?? '') && weekdayOf(day) !== weekday;
    const startAt = momentOf(`${keepsDay ? day : dayAfter(day, days)}T${isRetimed ? clock : clockOf(span.startAt)}`);
    return { startAt, endAt: movedBy(startAt, isResized ? length : lengthOf(span)) };
  };
  const moved = reached.map((item): Span & Pick<InSeries, 'movedFrom'> => {
    const { startAt, endAt, movedFrom, recurrence } = item;
    if (startAt === before.startAt) return { ...now, movedFrom: isMoved ? undefined : movedFrom };
    return movedFrom
      ? { startAt, endAt, movedFrom: along(movedFrom, recurrence?.freq) }
      : along(item, recurrence?.freq);
  });
  const typical = moved.find(({ movedFrom }) => !movedFrom) ?? now;
  const lastDay = moved
    .map(({ startAt }) => dayOf(startAt))
    .sort()
    .at(-1)!;
  return reached.map(({ recurrence }, index) => {
    if (!recurrence) return moved[index]!;
    const newDay = (day: number) => (day === weekday ? weekdayOf(dayOf(now.startAt)) : day);
    const { weekdays: known } = recurrence;
    const weekdays = known && (isSameNight ? weekdaysLater(known, days) : known.map(newDay));
    const until = recurrence.until && recurrence.until < lastDay ? lastDay : recurrence.until;
    const rule = { ...recurrence, until, ...(weekdays && { weekdays: [...new Set(weekdays)].sort() }) };
    return { ...moved[index]!, recurrence: rule, recurrenceLabel: labelOf(rule, typical.startAt) };
  });
}

/** Whether nothing is left of a series, nor was held before, once these are called off. */
export const isWholeSeries = (items: readonly InSeries[], reached: readonly InSeries[]): boolean =>
  items.every(({ seriesId, status, startAt }) => {
    const isLeft = status !== 'cancelled' && !reached.some((one) => one.startAt === startAt);
    return seriesId !== reached[0]?.seriesId || !isLeft;
  });

/** What calling off leaves of each: a part repeats no longer, or all of its series would seem to have ended. */
export const calledOff = (isWhole: boolean, cancelReason: string | null) => ({
  status: 'cancelled' as const,
  cancelReason,
  ...(!isWhole && { recurrence: null, recurrenceLabel: null }),
});
