import { z } from 'zod';

// Work of the desktop worker. The app receives these events and has no use for them.

export const LocalRunAssignedEvent = z.object({
  type: z.literal('local-run.assigned'),
  runId: z.string(),
  deviceId: z.string(),
  reason: z.enum(['start', 'resume', 'retry']),
  checkpointRef: z.string().nullable(),
});
export type LocalRunAssignedEvent = z.infer<typeof LocalRunAssignedEvent>;

export const LocalRunCancelEvent = z.object({ type: z.literal('local-run.cancel'), runId: z.string() });
export type LocalRunCancelEvent = z.infer<typeof LocalRunCancelEvent>;

export const ResumeAnswer = z.object({
  text: z.string().nullable(),
  skipped: z.boolean(),
  byDefault: z.boolean().optional(),
});
export type ResumeAnswer = z.infer<typeof ResumeAnswer>;

export const LocalRunResumeEvent = z.object({
  type: z.literal('local-run.resume'),
  runId: z.string(),
  answer: ResumeAnswer,
});
export type LocalRunResumeEvent = z.infer<typeof LocalRunResumeEvent>;

export const LocalRunRevokedEvent = z.object({ type: z.literal('local-run.revoked'), deviceId: z.string() });
export type LocalRunRevokedEvent = z.infer<typeof LocalRunRevokedEvent>;
