/*
 * Describes scheduled automations as zod schemas, with the types inferred from them and the
 * Chinese labels of their statuses. One schedule schema serves the stored automation, the
 * assistant's draft and the form, so its cross-field checks hold for all three. Draft and form set
 * the same limits on name and instruction; the form adds messages for a person and a status.
 */
import { z } from 'zod';
import { filledText, trimmedText, uuid } from '@/contracts/primitives';

// Instructions that the assistant carries out on a schedule.

const time = z.string().regex(/^\d{2}:\d{2}$/, '时间格式为 HH:mm');
/**
 * Sunday is 7; a 0, which JavaScript's `getDay` gives for Sunday, is refused.
 */
const weekday = z.int().min(1).max(7);
/** Every month has these days. */
const monthday = z.int().min(1).max(28);

/** When an automation runs; weekdays count from 1, Monday. */
export const AutomationScheduleInput = z
  .object({
    freq: z.enum(['hourly', 'daily', 'weekly', 'monthly']),
    time: time.optional(),
    times: z.array(time).min(1).max(6).optional(),
    weekday: weekday.optional(),
    weekdays: z.array(weekday).min(1).max(7).optional(),
    monthday: monthday.optional(),
    monthdays: z.array(monthday).min(1).max(28).optional(),
    everyHours: z.literal([1, 2, 3, 4, 6, 12]).optional(),
  })
  .refine(({ freq, time, times }) => freq === 'hourly' || time || times?.length, {
    path: ['times'],
    error: '请至少设置一个执行时间',
  })
  .refine(({ freq, weekday, weekdays }) => freq !== 'weekly' || weekday || weekdays?.length, {
    path: ['weekdays'],
    error: '请选择星期',
  })
  .refine(({ freq, monthday, monthdays }) => freq !== 'monthly' || monthday || monthdays?.length, {
    path: ['monthdays'],
    error: '请选择日期',
  });
/**
 * The type doesn't carry the refinements: a weekly schedule without a weekday compiles, and only
 * parsing refuses it.
 */
export type AutomationScheduleInput = z.infer<typeof AutomationScheduleInput>;

/** One step of how an automation does its work. */
export const AutomationPlaybookStep = z.object({
  title: z.string().max(120),
  detail: z.string().max(500).optional(),
  tools: z.array(z.string().max(80)).max(6).optional(),
});
export type AutomationPlaybookStep = z.infer<typeof AutomationPlaybookStep>;

/** Whether the assistant can do what the instruction asks. */
export const AutomationVerifyStatus = z.enum(['pending', 'ok', 'needs_setup', 'infeasible', 'error']);
export type AutomationVerifyStatus = z.infer<typeof AutomationVerifyStatus>;

/**
 * Keyed by the enum's type, so a new status doesn't compile until it has a label here.
 */
export const AUTOMATION_VERIFY_LABELS: Record<AutomationVerifyStatus, string> = {
  pending: '校验中',
  ok: '可执行',
  needs_setup: '需配置',
  infeasible: '无法执行',
  error: '校验失败',
};

const status = z.enum(['enabled', 'paused', 'draft']);

export const AUTOMATION_STATUS_LABELS: Record<z.infer<typeof status>, string> = {
  enabled: '已启用',
  paused: '已暂停',
  draft: '草稿',
};

/**
 * Nullable fields must be present, if only as null; leaving one out fails. The schedule is checked
 * again here, so an automation whose schedule breaks the rules can't be read either.
 */
export const AutomationDto = z.object({
  id: uuid(),
  name: z.string(),
  instruction: z.string(),
  schedule: AutomationScheduleInput,
  status,
  conversationId: uuid().nullable(),
  createdVia: z.enum(['manual', 'assistant']),
  lastRunAt: z.string().nullable(),
  lastRunStatus: z.string().nullable(),
  nextRunAt: z.string().nullable(),
  verifyStatus: AutomationVerifyStatus,
  verifyIssues: z.array(z.string()),
  playbook: z.array(AutomationPlaybookStep),
  verifiedAt: z.string().nullable(),
  createdAt: z.string(),
});
export type AutomationDto = z.infer<typeof AutomationDto>;

/** An automation as the assistant drafts it. */
export const AutomationDraftResult = z.object({
  name: filledText(30),
  instruction: trimmedText(4000).min(5),
  schedule: AutomationScheduleInput,
});
export type AutomationDraftResult = z.infer<typeof AutomationDraftResult>;

export const AutomationFormInput = z.object({
  name: filledText(30, '请输入名称'),
  instruction: trimmedText(4000).min(5, '请描述要执行的内容'),
  schedule: AutomationScheduleInput,
  status: status.default('enabled'),
});
/**
 * The type after parsing: `status` is always set, as a form that leaves it out gets `enabled`.
 */
export type AutomationFormInput = z.infer<typeof AutomationFormInput>;
