import type { TranscriptSegmentDto } from '@/contracts/meeting-records';
import type { MeetingDto } from '@/contracts/meetings';
import { clock, formatDateTime, pad2, sameDay } from '@/i18n/date-texts';
import { parseDayKey, startOfDay } from '../days/calendar';
import { startedOffPlan } from './meeting-rules';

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
