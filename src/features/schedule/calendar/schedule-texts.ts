import type { ScheduleDto } from '@/contracts/schedules';
import { kindName } from '@/features/messages/kind-name';
import { type Period, rangeFor } from '@/features/work/days/calendar';
import { isApprovalProjection, isMultiDay, kindOf, spanOf } from '@/features/work/days/schedule-items';
import { clock, dayAndTime, dayWithWeekday, weekdayLabel } from '@/i18n/date-texts';
import { t, tText } from '@/i18n/locale';

const PARTS = ' · ';

/** "6月3日 周三" in Chinese, "Wed, Jun 3" in English. The calendar around it tells the year. */
export const dayLine = (date: Date): string =>
  t('{m}月{d}日 {weekday}', { m: date.getMonth() + 1, d: date.getDate(), weekday: weekdayLabel(date) });

/** The same for what stands in a narrow column there. */
const dayOf = (date: Date): string => t('{m}月{d}日', { m: date.getMonth() + 1, d: date.getDate() });
const shortDateTime = (date: Date): string => dayAndTime(dayOf(date), clock(date));

/** What the calendar shows, as in "Jun 1 – Jun 7" or "Jun 2026", which also tells more of a week in another year. */
export function periodLabel(period: Period, date: Date, now = new Date()): string {
  const { from, to } = rangeFor('week', date);
  const isThisYear = [from, to].some((day) => day.getFullYear() === now.getFullYear());
  if (period === 'week' && isThisYear) return `${dayOf(from)} – ${dayOf(to)}`;
  return t('{y}年{m}月', { y: date.getFullYear(), m: date.getMonth() + 1 });
}

/** Of an approval's title only the first part is the site's own words. */
export function titleOf(item: ScheduleDto): string {
  if (!isApprovalProjection(item)) return item.title;
  const [first, ...others] = item.title.split(PARTS);
  return [tText(first), ...others].join(PARTS);
}

/** The second line of a row in the agenda. */
export function metaLabel(item: ScheduleDto): string {
  const location = item.location?.trim();
  if (kindOf(item) !== 'meeting') return location || kindName(isApprovalProjection(item) ? '审批同步' : '普通日程');
  const people = item.meetingPeopleCount ? t('{n} 人', { n: item.meetingPeopleCount }) : null;
  return [location, people].filter(Boolean).join(PARTS) || kindName('会议投影');
}

/** The times beside a row in the agenda. */
export function rowTimes(item: ScheduleDto): { primary: string; secondary: string | null } {
  const { start, end } = spanOf(item);
  const [from, to] = [new Date(start), new Date(end)];
  if (isMultiDay(item)) {
    const textOf = item.allDay ? dayOf : shortDateTime;
    return { primary: t('从 {when}', { when: textOf(from) }), secondary: t('到 {when}', { when: textOf(to) }) };
  }
  return item.allDay ? { primary: t('全天'), secondary: null } : { primary: clock(from), secondary: clock(to) };
}

/** The lines that say when an item takes place on a page of its own. */
export function detailTime(item: ScheduleDto): string[] {
  const { startAt, endAt } = item;
  const { start, end } = spanOf(item);
  const [from, to] = [new Date(start), new Date(end)].map(dayWithWeekday) as [string, string];
  if (item.allDay) return [t('{date} 全天', { date: from === to ? from : `${from} – ${to}` })];
  if (isMultiDay(item)) return [dayAndTime(from, clock(startAt)), dayAndTime(to, clock(endAt))];
  return [dayAndTime(from, `${clock(startAt)}–${clock(endAt)}`)];
}
