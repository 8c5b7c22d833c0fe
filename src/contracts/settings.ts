import { z } from 'zod';
import { detail, text, textOrNull } from './detail';
import { resolveMeetingPrefs } from './preferences';

const choice = detail(z.string());

/** The reminder preferences as the site keeps them, with choices that this app doesn't offer. */
export const KeptReminderPrefs = z.object({
  scheduleDefault: detail(z.number()),
  meetingDefault: detail(z.number()),
  taskBeforeDue: detail(z.number()),
  taskAfterOverdue: choice,
  taskAfterOverdueTime: choice,
  dailyReport: choice,
  weeklyReport: choice,
  monthlyReport: choice,
  /** A site that lacks one of the following doesn't offer it. */
  appNotifications: detail(z.record(z.string(), z.boolean().catch(true))),
  appTaskCards: detail(z.boolean()),
  skillSuggestions: detail(z.boolean()),
});
export type KeptReminderPrefs = z.infer<typeof KeptReminderPrefs>;

/** The employee's own settings. */
export const PersonalSettings = z.object({
  /** Nobody is without one: what lacks it is no answer of the site. */
  name: z.string(),
  phone: text,
  email: text,
  avatarUrl: textOrNull,
  assistantName: text,
  /** How the assistant addresses the employee. */
  addressUserAs: text,
  assistantAvatarUrl: textOrNull,
  roleName: textOrNull,
  departmentName: textOrNull,
  positionName: textOrNull,
  managerName: textOrNull,
  enterpriseName: textOrNull,
  meetingPrefs: z.unknown().default({}).transform(resolveMeetingPrefs),
  reminderPrefs: KeptReminderPrefs.catch({}),
});
export type PersonalSettings = z.infer<typeof PersonalSettings>;
