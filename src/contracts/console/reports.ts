import { z } from 'zod';
import { uuid } from '@/contracts/primitives';
import { WriteEnvelope } from '@/contracts/write';

export const ReportPeriodEnum = z.enum(['daily', 'weekly', 'monthly']);
export type ReportPeriodEnum = z.infer<typeof ReportPeriodEnum>;

export const REPORT_PERIOD_LABELS: Record<ReportPeriodEnum, string> = {
  daily: '日报',
  weekly: '周报',
  monthly: '月报',
};

export const ReportContent = z.object({
  completed: z.array(z.string()).default([]),
  inProgress: z.array(z.string()).default([]),
  blocked: z.array(z.string()).default([]),
  nextPeriod: z.array(z.string()).default([]),
  notes: z.string().default(''),
});
export type ReportContent = z.infer<typeof ReportContent>;

export const ReportDto = z.object({
  id: z.string(),
  period: ReportPeriodEnum,
  periodStart: z.string(),
  periodEnd: z.string(),
  status: z.enum(['draft', 'submitted']),
  revision: z.number(),
  content: ReportContent,
  submittedAt: z.string().nullable(),
  createdAt: z.string(),
});
export type ReportDto = z.infer<typeof ReportDto>;

/** Why nobody asks for a report: the policy in force says so, or there is none. */
export const ReportExemptReason = z.enum(['exempt', 'no_rule']);
export type ReportExemptReason = z.infer<typeof ReportExemptReason>;

/** The report of the current period, if one is due at all. */
export const CurrentReportDto = z.discriminatedUnion('required', [
  ReportDto.extend({ required: z.literal(true) }),
  z.object({ required: z.literal(false), reason: ReportExemptReason }),
]);
export type CurrentReportDto = z.infer<typeof CurrentReportDto>;

export const SaveReportInput = z.object({ content: ReportContent });
export type SaveReportInput = z.infer<typeof SaveReportInput>;

export const SubmitReportInput = WriteEnvelope;
export type SubmitReportInput = z.infer<typeof SubmitReportInput>;

/** Whom a report policy covers. The narrowest one holds: employee, position, department, enterprise. */
export const ReportPolicyScope = z.enum(['enterprise', 'department', 'position', 'employee']);
export type ReportPolicyScope = z.infer<typeof ReportPolicyScope>;

const dayOfWeek = z.int().min(0).max(6);
const dayOfMonth = z.int().min(1).max(31);
const hour = z.int().min(0).max(23);

export const ReportPolicyDto = z.object({
  id: uuid(),
  scope: ReportPolicyScope,
  /** The department, position or employee that the policy is for. */
  refId: uuid().nullable(),
  refName: z.string().nullable(),
  period: ReportPeriodEnum,
  enabled: z.boolean(),
  dueDayOfWeek: dayOfWeek.nullable(),
  dueDayOfMonth: dayOfMonth.nullable(),
  dueHour: hour,
});
export type ReportPolicyDto = z.infer<typeof ReportPolicyDto>;

export const UpsertReportPolicyInput = z.object({
  scope: ReportPolicyScope,
  refId: uuid().optional(),
  period: ReportPeriodEnum,
  enabled: z.boolean(),
  dueDayOfWeek: dayOfWeek.optional(),
  dueDayOfMonth: dayOfMonth.optional(),
  dueHour: hour.default(18),
});
export type UpsertReportPolicyInput = z.infer<typeof UpsertReportPolicyInput>;
