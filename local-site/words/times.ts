import { Chrono, casual, type ParsedComponents, type Parser, zh } from 'chrono-node';
import { dayOf, momentOf, now, officeClock } from '../moments';
import { isEnglish } from './language';
import { LENGTH, minutesIn, numberOf } from './lengths';

/** What somebody says of a time, on the company's clocks: days as "2027-03-01", times of the day as "15:00". */
export type Time = {
  day?: string;
  lastDay?: string;
  from?: string;
  to?: string;
  minutes?: number;
  /** Only a part of the day was said, such as the afternoon. */
  isVague: boolean;
  /** The sentence without the time: blanks stand in its place. */
  rest: string;
};

const DAY_MS = 86_400_000;
const WEEKDAYS = '一二三四五六日天';

export const BLANK = '　';
export const blank = (words: string): string => BLANK.repeat(words.length);

export const today = (): string => dayOf(now());

export const dayAfter = (day: string, count: number): string =>
  new Date(Date.parse(day) + count * DAY_MS).toISOString().slice(0, 10);

/** A day of this week or another, which begins on Monday. */
const inWeek = (count: number, weekday = 0): string =>
  dayAfter(today(), count * 7 + weekday - ((new Date(today()).getUTCDay() + 6) % 7));

const WEEKS: Record<string, number> = { 上: -1, last: -1, 这: 0, 本: 0, this: 0, 下: 1, next: 1 };
const WEEK = /([上这本下])个?(?:周|星期|礼拜)(?![一二三四五六日天末])|\b(last|this|next) week\b/i;

const PARTS: [words: RegExp, from: string, to: string][] = [
  [/上午|早上|明早|\bmorning\b/i, '09:00', '12:00'],
  [/中午|午饭|午餐|\b(noon|lunch)\b/i, '12:00', '13:30'],
  [/下午|\bafternoon\b/i, '13:30', '18:00'],
  [/晚上|今晚|明晚|\bevening\b|\btonight\b/i, '18:00', '23:59'],
];

const components = (date: string) => {
  const [year, month, day] = date.split('-').map(Number);
  return { year: year!, month: month!, day: day! };
};

/** A day of this month or the next: the package knows none without its month. */
const dayOfMonth = (pattern: RegExp): Parser => ({
  pattern: () => pattern,
  extract: (_, { groups = {} }) => {
    const day = numberOf(groups.day!);
    const isNext = groups.next || day < Number(today().slice(8));
    return { ...components(isNext ? dayAfter(`${today().slice(0, 7)}-28`, 4) : today()), day };
  },
});

const english = casual.clone();
english.parsers.push(dayOfMonth(/\bthe (?<day>\d{1,2})(?:st|nd|rd|th)\b(?! of)/i));

/** For the package a week begins on Sunday. */
const chinese = new Chrono({
  refiners: zh.hans.casual.refiners,
  parsers: [
    {
      pattern: () => /([上这本下])个?(?:周|星期|礼拜)([一二三四五六日天])/,
      extract: (_, [, week = '', day = '']) => components(inWeek(WEEKS[week]!, Math.min(WEEKDAYS.indexOf(day), 6))),
    },
    dayOfMonth(/(?:(?<next>下个?月)|(?<![\d月]))(?<day>\d{1,2}|[一二三四五六七八九十]+)[号日]/),
    ...zh.hans.casual.parsers,
  ],
});

const twoDigits = (number: number | null): string => String(number).padStart(2, '0');

function dateOf(parts: ParsedComponents | null): string | undefined {
  if (!parts?.isCertain('day') && !parts?.isCertain('weekday')) return undefined;
  return [parts.get('year'), parts.get('month'), parts.get('day')].map(twoDigits).join('-');
}

/** Where nobody says which half of the day is meant, it is the one in which people work. */
function clockOf(parts: ParsedComponents | null, after = ''): string | undefined {
  if (!parts?.isCertain('hour')) return undefined;
  const clockAt = (hour: number) => `${twoDigits(hour)}:${twoDigits(parts.get('minute'))}`;
  const hour = parts.get('hour')!;
  const isLater = hour < 12 && ((hour < 7 && !parts.isCertain('meridiem')) || clockAt(hour) <= after);
  return clockAt(isLater ? hour + 12 : hour);
}

/** The time that a sentence says; "in an hour" counts from `at`. */
export function timeIn(words: string, at = now()): Time {
  const parser = isEnglish(words) ? english : chinese;
  // Without an hour behind it, the package takes a part of the day for today's.
  const text = words
    .replace(LENGTH, blank)
    .replace(/(上午|早上|中午|下午|晚上)(?!\s*[\d一二两三四五六七八九十])/g, blank);
  // It counts on the clock of this computer, which therefore shows the company's time.
  const clock = new Date(officeClock(at));
  const found = parser.parse(text, clock, { forwardDate: !/\blast\b/i.test(text) });
  const first = (read: (result: (typeof found)[number]) => string | undefined) => found.map(read).find(Boolean);

  const [, partFrom, partTo] = PARTS.find(([name]) => name.test(words)) ?? [];
  const from = first(({ start }) => clockOf(start));
  const [week, ...names] = WEEK.exec(words) ?? [];
  const count = WEEKS[names.find(Boolean)?.toLowerCase() ?? ''] ?? 0;
  const weekday = found.find(({ start }) => start.isCertain('weekday'))?.start.get('weekday');
  const isWhole = week && weekday === undefined;
  const day = week ? inWeek(count, ((weekday ?? 1) + 6) % 7) : first(({ start }) => dateOf(start));
  const cut = (rest: string, { index, text: said }: { index: number; text: string }) =>
    rest.slice(0, index) + blank(said) + rest.slice(index + said.length);
  return {
    day,
    lastDay: isWhole ? inWeek(count, 6) : first(({ end }) => dateOf(end ?? null)),
    from: from ?? partFrom,
    minutes: minutesIn(words),
    isVague: !from,
    to: from ? first(({ end }) => clockOf(end ?? null, from)) : partTo,
    rest: found.reduce(cut, text).replace(WEEK, blank),
  };
}

/** From when to when a time lasts: an hour if only its beginning is said, else as much of the day as counts. */
export function spanOf(
  { day = today(), lastDay = day, from, to }: Partial<Time>,
  [opens, closes] = ['00:00', '23:59'],
) {
  const startAt = momentOf(`${day}T${from ?? opens}`);
  if (to || !from) return { startAt, endAt: momentOf(`${lastDay}T${to ?? closes}`) };
  return { startAt, endAt: new Date(Date.parse(startAt) + 3_600_000).toISOString() };
}
