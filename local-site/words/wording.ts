import { dateInWords, momentOf, weekdayInWords } from '../moments';
import type { Tell } from './language';
import { dayAfter, today } from './times';

export const link = (title: string, address: string): string => `[${title}](${address})`;

export const listed = (head: string, lines: string[]): string =>
  [head, '', ...lines.map((line) => `- ${line}`)].join('\n');

/** "1 task" and "3 tasks" */
export const several = (count: number, thing: string): string => `${count} ${thing}${count === 1 ? '' : 's'}`;

const NEAR: [days: number, chinese: string, english: string][] = [
  [-1, '昨天', 'Yesterday'],
  [0, '今天', 'Today'],
  [1, '明天', 'Tomorrow'],
];

const inEnglish = new Intl.DateTimeFormat('en-US', {
  timeZone: 'UTC',
  weekday: 'short',
  month: 'short',
  day: 'numeric',
});

/** "3月4日 周四" and "Thu, Mar 4" */
export function dateText(day: string, tell: Tell): string {
  const noon = momentOf(`${day}T12:00`);
  return tell(`${dateInWords(noon)} ${weekdayInWords(noon)}`, inEnglish.format(new Date(day)));
}

/** "明天（3月4日 周四）" and "Tomorrow (Thu, Mar 4)" */
export function dayText(day: string, tell: Tell): string {
  const date = dateText(day, tell);
  const near = NEAR.find(([days]) => dayAfter(today(), days) === day);
  return near ? tell(`${near[1]}（${date}）`, `${near[2]} (${date})`) : date;
}
