const MINUTE_MS = 60_000;
const DAY_MS = 1440 * MINUTE_MS;
/** How far the company's clocks are ahead of UTC, the whole year. */
export const OFFICE_ZONE = process.env.OFFICE_ZONE ?? '+08:00';
const OFFICE_AHEAD_MS = -Date.parse(`1970-01-01T00:00${OFFICE_ZONE}`);

export const now = (): string => new Date().toISOString();

export const minutesAgo = (minutes: number): string => new Date(Date.now() - minutes * MINUTE_MS).toISOString();

/** What the company's clocks showed at a moment: "2027-03-01T15:00:00.000". */
export const officeClock = (moment: string): string =>
  new Date(Date.parse(moment) + OFFICE_AHEAD_MS).toISOString().slice(0, -1);

/** "2027-03-01T15:00": what the company's clocks show, as drafts hold it. */
export const wallClock = (moment: string): string => officeClock(moment).slice(0, 16);
export const momentOf = (clock = ''): string => new Date(`${clock}:00${OFFICE_ZONE}`).toISOString();

/** "03-01 15:00", which reads alike in every language. */
export const shortClock = (moment: string): string => wallClock(moment).slice(5).replace('T', ' ');

/** The company's day on which something happened, such as "2027-03-01". */
export const dayOf = (moment: string): string => officeClock(moment).slice(0, 10);

/** The company's time at a moment, such as "09:30". */
export const timeOf = (moment: string): string => officeClock(moment).slice(11, 16);

/** A time of the day in the company, so many working days from today; on a weekend, "today" is the next Monday. */
export function workday(count: number, time = '18:00'): string {
  const day = new Date(`${dayOf(now())}T${time}:00${OFFICE_ZONE}`);
  const isFree = () => [0, 6].includes(new Date(day.getTime() + OFFICE_AHEAD_MS).getUTCDay());
  const step = count < 0 ? -1 : 1;
  while (isFree()) day.setTime(day.getTime() + DAY_MS);
  for (let left = Math.abs(count); left > 0; left--) {
    do day.setTime(day.getTime() + step * DAY_MS);
    while (isFree());
  }
  return day.toISOString();
}

const inWords = (options: Intl.DateTimeFormatOptions) => {
  const format = new Intl.DateTimeFormat('zh-CN', { timeZone: 'UTC', ...options });
  return (moment: string) => format.format(new Date(`${officeClock(moment)}Z`));
};
/** "3月1日" and "周一", for texts that speak of a day. */
export const dateInWords = inWords({ month: 'long', day: 'numeric' });
export const weekdayInWords = inWords({ weekday: 'short' });
