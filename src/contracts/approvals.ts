import { z } from 'zod';
import { count, detail, flag, orNull, text, textOrNull } from './detail';
import { listOf } from './list-of';
import { lookupTable } from './lookup-table';
import { actionId, dayKey, integerFromQuery, jsonObject, trimmedText, uuid } from './primitives';
import { WriteEnvelope } from './write';

export const ApprovalBusinessType = z.enum(['leave', 'expense', 'attendance', 'overtime', 'trip', 'outing', 'general']);
export type ApprovalBusinessType = z.infer<typeof ApprovalBusinessType>;

export const APPROVAL_BUSINESS_LABELS: Record<ApprovalBusinessType, string> = {
  leave: '请假',
  expense: '报销',
  attendance: '打卡补卡',
  overtime: '加班',
  trip: '出差',
  outing: '外出',
  general: '通用审批',
};

export const ApprovalFieldType = z.enum([
  'text',
  'textarea',
  'number',
  'amount',
  'date',
  'datetime',
  'date_range',
  'duration',
  'select',
  'multi_select',
  'person',
  'department',
  'file',
  'description',
  'phone',
]);
export type ApprovalFieldType = z.infer<typeof ApprovalFieldType>;

export const APPROVAL_FIELD_TYPE_LABELS: Record<ApprovalFieldType, string> = {
  text: '单行文字',
  textarea: '多行文字',
  number: '数字',
  amount: '金额',
  date: '日期',
  datetime: '日期时间',
  date_range: '日期区间',
  duration: '时长',
  select: '单选',
  multi_select: '多选',
  person: '人员',
  department: '部门',
  file: '附件',
  description: '说明文字',
  phone: '手机号',
};

export const ApproveMode = z.enum(['or', 'and', 'sequential']);
export type ApproveMode = z.infer<typeof ApproveMode>;

export const APPROVE_MODE_LABELS: Record<ApproveMode, string> = {
  or: '或签（一名成员同意即可）',
  and: '会签（须所有成员同意）',
  sequential: '依次审批（按顺序依次审批）',
};

/** "withdrawn" while it was under review; "revoked" after it had been approved. */
export const ApprovalStatus = z.enum(['pending', 'approved', 'rejected', 'withdrawn', 'revoked']);
export type ApprovalStatus = z.infer<typeof ApprovalStatus>;

export const APPROVAL_STATUS_LABELS: Record<ApprovalStatus, string> = {
  pending: '审批中',
  approved: '已同意',
  rejected: '已拒绝',
  withdrawn: '已撤销',
  revoked: '已撤回',
};

export const ApprovalStepStatus = z.enum(['pending', 'active', 'approved', 'rejected', 'skipped', 'done']);
export type ApprovalStepStatus = z.infer<typeof ApprovalStepStatus>;

export const ApprovalParticipantStatus = z.enum(['pending', 'approved', 'rejected', 'skipped', 'transferred', 'done']);
export type ApprovalParticipantStatus = z.infer<typeof ApprovalParticipantStatus>;

export const ApprovalRelation = z.enum(['applicant', 'approver', 'cc', 'admin', 'viewer']);
export type ApprovalRelation = z.infer<typeof ApprovalRelation>;

export const ApprovalListTab = z.enum(['mine', 'todo', 'handled', 'cc']);
export type ApprovalListTab = z.infer<typeof ApprovalListTab>;

export const ApprovalAction = z.enum([
  'approve',
  'reject',
  'withdraw',
  'revoke',
  'transfer',
  'add_sign',
  'urge',
  'comment',
]);
export type ApprovalAction = z.infer<typeof ApprovalAction>;

export const APPROVAL_ACTION_LABELS: Record<ApprovalAction, string> = {
  approve: '同意',
  reject: '拒绝',
  withdraw: '撤销申请',
  revoke: '撤回申请',
  transfer: '转交',
  add_sign: '加签',
  urge: '催办',
  comment: '评论',
};

/** How far up the organisation: 1 is the applicant's direct manager or own department. */
const level = z.int().min(1).max(3);

/** Who approves a step. */
export const ApproverRule = z.discriminatedUnion('type', [
  z.object({ type: z.literal('members'), employeeIds: z.array(uuid()).min(1, '请添加成员').max(100) }),
  z.object({ type: z.literal('manager'), level: level.default(1) }),
  z.object({ type: z.literal('manager_chain'), toLevel: level.default(2) }),
  z.object({
    type: z.literal('dept_head'),
    level: level.default(1),
    escalate: z.boolean().default(true),
    skipWhenEmpty: z.boolean().default(true),
    multiMode: z.enum(['or', 'and']).default('or'),
  }),
  z.object({ type: z.literal('dept_head_chain'), toLevel: level.default(2) }),
  z.object({ type: z.literal('role'), roleId: uuid() }),
  z.object({ type: z.literal('applicant_self') }),
  z.object({
    type: z.literal('applicant_pick'),
    scopeEmployeeIds: z.array(uuid()).max(100).optional(),
    pickMode: z.enum(['single', 'multi']).default('multi'),
  }),
]);
export type ApproverRule = z.infer<typeof ApproverRule>;

export const APPROVER_RULE_LABELS: Record<ApproverRule['type'], string> = {
  members: '指定成员',
  manager: '指定上级',
  manager_chain: '连续多级上级',
  dept_head: '指定部门负责人',
  dept_head_chain: '连续多级部门负责人',
  role: '指定角色',
  applicant_self: '申请人本人',
  applicant_pick: '申请人自选',
};

/** The record of an outside system, such as an enterprise app, that an approval stands for. */
export const ApprovalExternalRef = z.object({
  provider: z.string().max(40),
  app: z.string().max(40).optional(),
  appName: z.string().max(60).optional(),
  module: z.string().max(60).optional(),
  tab: z.string().max(60).optional(),
  id: z.string().max(120).optional(),
  route: z.string().max(400).optional(),
  label: z.string().max(120).optional(),
});
export type ApprovalExternalRef = z.infer<typeof ApprovalExternalRef>;

// From here to the lists: what the site answers. Kinds and states are any text, as a newer site may add some.

/** One person on a step. `employeeId` is empty where the system decided; `note` is the site's text. */
export const ApprovalParticipant = z.object({
  employeeId: z.string(),
  name: text,
  /** One of `ApprovalParticipantStatus`. */
  status: text,
  comment: textOrNull,
  decidedAt: textOrNull,
  note: textOrNull,
});
export type ApprovalParticipant = z.infer<typeof ApprovalParticipant>;

/** Why somebody approves a step, as far as it is told: how many people a rule may name is a matter of writing it. */
const AppliedRule = z.object({ type: z.string(), level: detail(z.number()) });
export type AppliedRule = z.infer<typeof AppliedRule>;

export const ApprovalStep = z.object({
  id: z.string(),
  /** Begins with "addsign:" for a step that an approver added. */
  nodeId: text,
  /** "approver", or "cc" for those who only get a copy. */
  kind: text,
  name: text,
  /** One of `ApproveMode`. */
  mode: text,
  /** One of `ApprovalStepStatus`. */
  status: text,
  participants: listOf(ApprovalParticipant).catch([]),
  startedAt: textOrNull,
  endedAt: textOrNull,
  rule: detail(AppliedRule),
});
export type ApprovalStep = z.infer<typeof ApprovalStep>;

/** An approval in a list. */
export const ApprovalInstanceSummary = z.object({
  id: z.string(),
  code: text,
  title: text,
  templateId: text,
  templateName: text,
  /** One of `ApprovalBusinessType`. */
  businessType: text,
  icon: text,
  applicantId: text,
  applicantName: text,
  submitterId: text,
  departmentName: textOrNull,
  /** One of `ApprovalStatus`. */
  status: text,
  progressText: text,
  submittedAt: text,
  completedAt: textOrNull,
  revision: count,
  /** One of `ApprovalRelation`. */
  myRelation: text,
  needsMyAction: flag,
  externalRef: orNull(ApprovalExternalRef),
});
export type ApprovalInstanceSummary = z.infer<typeof ApprovalInstanceSummary>;

/** One line of an approval's history: `text` is the site's sentence, `comment` the actor's own words. */
export const ApprovalTimelineEntry = z.object({
  id: z.string(),
  at: text,
  actorName: textOrNull,
  action: text,
  text: text,
  comment: textOrNull,
});
export type ApprovalTimelineEntry = z.infer<typeof ApprovalTimelineEntry>;

/** A filled-in form field, its value already written out for reading. */
export const ApprovalDisplayField = z.object({
  id: z.string(),
  label: text,
  /** One of `ApprovalFieldType`. */
  type: text,
  value: text,
  files: detail(listOf(z.object({ id: z.string(), name: text }))),
});
export type ApprovalDisplayField = z.infer<typeof ApprovalDisplayField>;

export const ApprovalInstanceDto = ApprovalInstanceSummary.extend({
  values: jsonObject.catch({}),
  fields: listOf(ApprovalDisplayField).catch([]),
  steps: listOf(ApprovalStep).catch([]),
  timeline: listOf(ApprovalTimelineEntry).catch([]),
  allowedActions: listOf(z.string()).catch([]),
  requireRejectReason: flag,
  requireApprovalComment: flag,
  lastUrgedAt: textOrNull,
});
export type ApprovalInstanceDto = z.infer<typeof ApprovalInstanceDto>;

export const ApprovalListQuery = z.object({
  tab: ApprovalListTab.default('mine'),
  businessType: ApprovalBusinessType.optional(),
  templateId: uuid().optional(),
  applicantId: uuid().optional(),
  from: dayKey().optional(),
  to: dayKey().optional(),
  page: integerFromQuery().min(1).default(1),
  pageSize: integerFromQuery().min(1).max(100).default(10),
});
export type ApprovalListQuery = z.infer<typeof ApprovalListQuery>;

export const ApprovalListResult = z.object({ items: listOf(ApprovalInstanceSummary), total: z.number() });
export type ApprovalListResult = z.infer<typeof ApprovalListResult>;

export const ApprovalRecordsQuery = z.object({
  status: ApprovalStatus.optional(),
  departmentId: uuid().optional(),
  applicant: z.string().max(40).optional(),
  code: z.string().max(40).optional(),
  from: dayKey().optional(),
  to: dayKey().optional(),
  page: integerFromQuery().min(1).default(1),
  pageSize: integerFromQuery().min(1).max(100).default(20),
});
export type ApprovalRecordsQuery = z.infer<typeof ApprovalRecordsQuery>;

/** A filled-in form, sent to learn which steps and people it would lead to. */
export const PreviewApprovalInput = z.object({
  templateId: uuid(),
  values: jsonObject.default({}),
  applicantId: uuid().optional(),
  /** By the `nodeId` of the step that asks for them. */
  pickedApprovers: z.record(z.string(), z.array(uuid()).max(20)).default({}),
  pickedCc: z.array(uuid()).max(20).default([]),
});
export type PreviewApprovalInput = z.infer<typeof PreviewApprovalInput>;

export const ApprovalPreviewDto = z.object({
  title: z.string(),
  steps: z.array(
    z.object({
      nodeId: z.string(),
      kind: z.enum(['approver', 'cc']),
      name: z.string(),
      mode: ApproveMode,
      participants: z.array(z.object({ employeeId: z.string(), name: z.string(), note: z.string().nullable() })),
      needsPick: z.boolean(),
      pickMode: z.enum(['single', 'multi']).nullable(),
      scopeEmployeeIds: z.array(z.string()).nullable(),
    }),
  ),
  warnings: z.array(z.string()),
  errors: z.array(z.string()),
});
export type ApprovalPreviewDto = z.infer<typeof ApprovalPreviewDto>;

export const CreateApprovalInstanceInput = PreviewApprovalInput.extend({ actionId: actionId() });
export type CreateApprovalInstanceInput = z.infer<typeof CreateApprovalInstanceInput>;

export const ApprovalActionInput = WriteEnvelope.extend({
  action: ApprovalAction,
  comment: trimmedText(1000).optional(),
  transferToId: uuid().optional(),
  addSignIds: z.array(uuid()).min(1).max(10).optional(),
});
export type ApprovalActionInput = z.infer<typeof ApprovalActionInput>;

/** The label of an approval's type. A general approval is known by its template's name, in its author's words. */
export function approvalTypeLabel(businessType: string, templateName?: string): string {
  const name = templateName?.trim();
  if (businessType === 'general' && name) return name;
  const known = ApprovalBusinessType.safeParse(businessType).data;
  return known ? APPROVAL_BUSINESS_LABELS[known] : businessType;
}

/** A text for the translator, whose "{n}" stands for a level. */
export type ApprovalCopy = { text: string; params?: { n: number } };

const RULE_SUMMARIES = lookupTable({ ...APPROVER_RULE_LABELS, manager: '按直属上级', dept_head: '部门负责人' });
const LEVEL_SUMMARIES = lookupTable({ manager: '按第 {n} 级上级', dept_head: '第 {n} 级部门负责人' });

/** Who approves a step, in one line. */
export function approverRuleSummary({ type, level = 1 }: AppliedRule): ApprovalCopy | undefined {
  const byLevel = level > 1 && LEVEL_SUMMARIES[type];
  if (byLevel) return { text: byLevel, params: { n: level } };
  const text = RULE_SUMMARIES[type];
  return text ? { text } : undefined;
}

export const fillApprovalCopy = ({ text, params }: ApprovalCopy): string =>
  params ? text.replaceAll('{n}', String(params.n)) : text;
