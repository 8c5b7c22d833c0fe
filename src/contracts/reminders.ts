import { z } from 'zod';
import { jsonObject } from './primitives';

export const REMINDER_KINDS = [
  'tasks_due_before',
  'tasks_overdue',
  'schedule_starting_soon',
  'meeting_starting_soon',
  'report_due',
  'automation',
  'app',
  'skill',
  'flow',
] as const;

export const ReminderDto = z.object({
  id: z.string(),
  /** One of `REMINDER_KINDS`, or one that a newer site added. */
  kind: z.string(),
  templateKey: z.string(),
  params: jsonObject,
  objectType: z.string().nullable(),
  objectId: z.string().nullable(),
  readAt: z.string().nullable(),
  createdAt: z.string(),
});
export type ReminderDto = z.infer<typeof ReminderDto>;
