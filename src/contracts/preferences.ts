import { z } from 'zod';
import { repair } from './primitives';

/** Minutes before a schedule item or a meeting; 0 means no reminder. */
export const LEAD_OPTIONS = [0, 5, 10, 15, 30, 60, 1440] as const;
export const OVERDUE_TIME_OPTIONS = ['09:30', '10:00', '14:00', '17:30', '18:00', '18:30', '19:00'] as const;
export const DAILY_REPORT_OPTIONS = ['17:30', '18:00', '18:30', '19:00'] as const;
export const WEEKLY_REPORT_OPTIONS = ['fri-17:30', 'fri-18:00', 'fri-18:30', 'mon-09:30'] as const;
/** On the last working day of the month. */
export const MONTHLY_REPORT_OPTIONS = ['17:30', '18:00', '18:30'] as const;
export const REPORT_REMINDER_OFF = 'off';

export const ReminderPrefs = z.object({
  scheduleDefault: z.literal(LEAD_OPTIONS),
  meetingDefault: z.literal(LEAD_OPTIONS),
  /** Days before the planned end; 0 means no reminder. */
  taskBeforeDue: z.literal([0, 1, 2, 3]),
  taskAfterOverdue: z.enum(['off', 'next_day', 'daily']),
  taskAfterOverdueTime: z.enum(OVERDUE_TIME_OPTIONS),
  dailyReport: z.enum([...DAILY_REPORT_OPTIONS, REPORT_REMINDER_OFF]),
  weeklyReport: z.enum([...WEEKLY_REPORT_OPTIONS, REPORT_REMINDER_OFF]),
  monthlyReport: z.enum([...MONTHLY_REPORT_OPTIONS, REPORT_REMINDER_OFF]),
  /** By the key of an enterprise app; an app that is missing counts as on. */
  appNotifications: z.record(z.string(), z.boolean()),
  /** Whether new app tasks go to the assistant. */
  appTaskCards: z.boolean(),
  /** Whether the assistant suggests making a skill of work that is often delegated. */
  skillSuggestions: z.boolean(),
});
export type ReminderPrefs = z.infer<typeof ReminderPrefs>;

export const REMINDER_PREF_DEFAULTS: ReminderPrefs = {
  scheduleDefault: 30,
  meetingDefault: 30,
  taskBeforeDue: 1,
  taskAfterOverdue: 'daily',
  taskAfterOverdueTime: '09:30',
  dailyReport: '18:00',
  weeklyReport: 'fri-18:00',
  monthlyReport: '18:00',
  appNotifications: {},
  appTaskCards: true,
  skillSuggestions: true,
};

export const MeetingPrefs = z.object({
  /** An offline meeting that the user hosts starts recording when its page opens after the meeting began. */
  autoRecord: z.boolean(),
  joinMuted: z.boolean(),
  /** A meeting leaves the user a task about its minutes. */
  minutesTask: z.boolean(),
});
export type MeetingPrefs = z.infer<typeof MeetingPrefs>;

export const MEETING_PREF_DEFAULTS: MeetingPrefs = { autoRecord: false, joinMuted: false, minutesTask: false };

export const resolveReminderPrefs = (stored: unknown): ReminderPrefs =>
  repair(ReminderPrefs, REMINDER_PREF_DEFAULTS, stored);

export const resolveMeetingPrefs = (stored: unknown): MeetingPrefs =>
  repair(MeetingPrefs, MEETING_PREF_DEFAULTS, stored);
