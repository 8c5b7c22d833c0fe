import type { TranscriptSegmentDto } from '@/contracts/meeting-records';
import type { MeetingDto } from '@/contracts/meetings';
import { clock, dayAndTime, type Moment, numericDay, pad2, sameDay } from '@/i18n/date-texts';
import { dayKey, parseDayKey, startOfDay } from '../days/calendar';
import { startedOffPlan } from './meeting-rules';

/** "2026-06-03" in Chinese, "Jun 3" in English. */
export function formatDate(moment: Moment): string {
  const date = new Date(moment);
  return numericDay(date, dayKey(date));
}

/** "2026-06-03 14:30" in Chinese, "Jun 3, 14:30" in English. */
export const formatDateTime = (moment: Moment): string => dayAndTime(formatDate(moment), clock(moment));

/** The same with seconds. */
export const formatSecond = (moment: Moment): string =>
  `${formatDateTime(moment)}:${pad2(new Date(moment).getSeconds())}`;

/** From when to when, with the day said once if one is enough. */
export function formatRange(startAt: string, endAt: string): string {
  const isOneDay = sameDay(new Date(startAt), new Date(endAt));
  return `${formatDateTime(startAt)} - ${isOneDay ? clock(endAt) : formatDateTime(endAt)}`;
}

/** When a meeting really began: its day, too, when it was another one than planned. */
export function formatStartedAt(startedAt: string, startAt: string): string {
  const isPlannedDay = sameDay(new Date(startedAt), new Date(startAt));
  return isPlannedDay ? clock(startedAt) : formatDateTime(startedAt).replaceAll('-', '/');
}

/** The same where it is worth telling: it was noticeably earlier or later than planned. */
export const unplannedStart = (meeting: MeetingDto): string | null =>
  meeting.startedAt && startedOffPlan(meeting) ? formatStartedAt(meeting.startedAt, meeting.startAt) : null;

/** How long something has lasted: "05:09", and "1:02:05" from an hour on. */
export function formatClock(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds));
  const minutes = Math.floor(whole / 60);
  const rest = pad2(whole % 60);
  return minutes < 60 ? `${pad2(minutes)}:${rest}` : `${Math.floor(minutes / 60)}:${pad2(minutes % 60)}:${rest}`;
}

/** Where a line stands in the recording, as in "62:05", or when it was said. */
export function segmentTime({ startMs, createdAt }: TranscriptSegmentDto): string {
  if (startMs === null) return clock(createdAt);
  const seconds = Math.floor(startMs / 1000);
  return `${pad2(Math.floor(seconds / 60))}:${pad2(seconds % 60)}`;
}

/** The day that a day key or an instant names, where the reader is; null when it names none. */
export function parseDay(text: string | null | undefined): Date | null {
  if (!text) return null;
  const day = parseDayKey(text);
  if (day) return day;
  const instant = new Date(text);
  return Number.isNaN(instant.getTime()) ? null : startOfDay(instant);
}
