const MINUTE_MS = 60_000;
const DAY_MS = 1440 * MINUTE_MS;
/** Where the company is, as `Intl` names it; where this computer is if that is empty. */
const timeZone = (process.env.OFFICE_ZONE ?? 'Asia/Shanghai') || undefined;

export const now = (): string => new Date().toISOString();

export const minutesAgo = (minutes: number): string => new Date(Date.now() - minutes * MINUTE_MS).toISOString();

function clockIn(zone?: string) {
  // Swedish writes a moment as drafts hold it, but for the blank.
  const swedish = new Intl.DateTimeFormat('sv', {
    timeZone: zone,
    ...({ year: 'numeric', month: '2-digit', day: '2-digit' } as const),
    ...({ hour: '2-digit', minute: '2-digit', second: '2-digit' } as const),
  });
  return (moment: string): string => swedish.format(new Date(moment)).replace(' ', 'T');
}

/** What the company's clocks showed at a moment: "2027-03-01T15:00:00". */
export const officeClock = clockIn(timeZone);

const beijingClock = clockIn('Asia/Shanghai');

/** "2027-03-01T15:00": how the app is told of a moment in texts and drafts, wherever the company is. */
export const toldClock = (moment: string): string => beijingClock(moment).slice(0, 16);

/** The moment of which the app tells in that way. */
export const momentTold = (clock: string): string => new Date(`${clock}+08:00`).toISOString();

/** "2027-03-01T15:00": what the company's clocks show. */
export const wallClock = (moment: string): string => officeClock(moment).slice(0, 16);

/** The moment at which the company's clocks show something, such as "2027-03-01T15:00". */
export function momentOf(clock = ''): string {
  const inUtc = Date.parse(`${clock}Z`);
  const aheadAt = (ms: number) => Date.parse(`${officeClock(new Date(ms).toISOString())}Z`) - ms;
  return new Date(inUtc - aheadAt(inUtc - aheadAt(inUtc))).toISOString();
}

/** Whole days, by hours that lie on them both in the company and where the app reckons them. */
export const wholeDays = (first: string, last: string) => ({
  startAt: [momentOf(`${first}T00:00`), momentTold(`${first}T00:00`)].sort()[1]!,
  endAt: [momentOf(`${last}T23:59`), momentTold(`${last}T23:59`)].sort()[0]!,
});

/** A moment so much later, or earlier, on the company's clocks: a day counts as one, also when they change. */
export const movedBy = (moment: string, ms: number): string =>
  momentOf(new Date(Date.parse(`${officeClock(moment)}Z`) + ms).toISOString().slice(0, 19));

/** "03-01 15:00", which reads alike in every language. */
export const shortClock = (moment: string): string => toldClock(moment).slice(5).replace('T', ' ');

/** The company's day on which something happened, such as "2027-03-01". */
export const dayOf = (moment: string): string => officeClock(moment).slice(0, 10);

/** The company's time at a moment, such as "09:30". */
export const timeOf = (moment: string): string => officeClock(moment).slice(11, 16);

/** The day so many days later, or earlier. */
export const dayAfter = (day: string, count: number): string =>
  new Date(Date.parse(day) + count * DAY_MS).toISOString().slice(0, 10);

/** A time of the day in the company, so many working days from today, or another day; a weekend counts as the next Monday. */
export function workday(count: number, time = '18:00', from = dayOf(now())): string {
  const isFree = (day: string) => [0, 6].includes(new Date(day).getUTCDay());
  const step = count < 0 ? -1 : 1;
  let day = from;
  while (isFree(day)) day = dayAfter(day, 1);
  for (let left = Math.abs(count); left > 0; left--) {
    do day = dayAfter(day, step);
    while (isFree(day));
  }
  return momentOf(`${day}T${time}`);
}

const inWords = (options: Intl.DateTimeFormatOptions) => {
  const format = new Intl.DateTimeFormat('zh-CN', { timeZone, ...options });
  return (moment: string) => format.format(new Date(moment));
};
/** "3月1日" and "周一", for texts that speak of a day. */
export const dateInWords = inWords({ month: 'long', day: 'numeric' });
export const weekdayInWords = inWords({ weekday: 'short' });
