import { z } from 'zod';
import {
  ApprovalBusinessType,
  type ApprovalCopy,
  ApprovalFieldType,
  ApproveMode,
  ApproverRule,
  approvalTypeLabel,
  approverRuleSummary,
} from '@/contracts/approvals';
import { filledText, trimmedText, uuid } from '@/contracts/primitives';

/** Chosen by the template's designer; no UUID. */
const designId = z.string().min(1).max(40);
const designName = filledText(40);

export const ApprovalFormField = z.object({
  id: designId,
  type: ApprovalFieldType,
  label: filledText(40, '请输入字段名称'),
  required: z.boolean().default(false),
  /** The business can't do without the field: it stays in the form, as `required` as it is. */
  core: z.boolean().default(false),
  /** Worked out from other fields, not entered. */
  computed: z.boolean().default(false),
  options: z.array(filledText(40)).max(50).optional(),
  placeholder: z.string().max(80).optional(),
  helpText: z.string().max(200).optional(),
  durationUnit: z.enum(['day', 'hour']).optional(),
  hoursPerDay: z.number().min(1).max(24).optional(),
  unit: z.string().max(10).optional(),
  min: z.number().optional(),
  max: z.number().optional(),
});
export type ApprovalFormField = z.infer<typeof ApprovalFormField>;

export const ApprovalFormSchema = z.object({
  version: z.int().min(1).default(1),
  fields: z.array(ApprovalFormField).max(60),
});
export type ApprovalFormSchema = z.infer<typeof ApprovalFormSchema>;

/** The field types as a form's designer is offered them. */
export const APPROVAL_FIELD_GROUPS: { title: string; types: ApprovalFieldType[] }[] = [
  { title: '基础', types: ['text', 'textarea', 'number', 'amount', 'description', 'phone'] },
  { title: '选择', types: ['select', 'multi_select'] },
  { title: '时间', types: ['date', 'datetime', 'date_range', 'duration'] },
  { title: '组织', types: ['person', 'department'] },
  { title: '其他', types: ['file'] },
];

export const ConditionOperator = z.enum(['eq', 'ne', 'gt', 'gte', 'lt', 'lte', 'contains', 'in', 'not_in']);
export type ConditionOperator = z.infer<typeof ConditionOperator>;

export const CONDITION_OPERATOR_LABELS: Record<ConditionOperator, string> = {
  eq: '等于',
  ne: '不等于',
  gt: '大于',
  gte: '大于等于',
  lt: '小于',
  lte: '小于等于',
  contains: '包含',
  in: '属于',
  not_in: '不属于',
};

/** One test on a form value. */
export const ConditionRule = z.object({
  fieldId: z.string().min(1),
  op: ConditionOperator,
  value: z.union([z.string(), z.number(), z.array(z.string())]),
});
export type ConditionRule = z.infer<typeof ConditionRule>;

export const ApproverNodeSchema = z.object({
  id: designId,
  kind: z.literal('approver'),
  name: designName,
  rule: ApproverRule,
  mode: ApproveMode.default('sequential'),
});
export type ApproverNodeSchema = z.infer<typeof ApproverNodeSchema>;

/** A step that copies the approval to people. */
export const CcNodeSchema = z.object({
  id: designId,
  kind: z.literal('cc'),
  name: designName,
  employeeIds: z.array(uuid()).max(100).default([]),
  roleIds: z.array(uuid()).max(20).default([]),
  /** The applicant's manager of that level is copied too. */
  managerLevel: z.int().min(1).max(3).nullable().default(null),
  deptHead: z.boolean().default(false),
  allowApplicantPick: z.boolean().default(false),
  ccToApplicant: z.boolean().default(false),
});
export type CcNodeSchema = z.infer<typeof CcNodeSchema>;

/** A way out of a fork: the first branch whose rules hold is taken, else the default one. */
const branch = z.object({
  id: designId,
  name: designName,
  isDefault: z.boolean().default(false),
  match: z.enum(['all', 'any']).default('all'),
  rules: z.array(ConditionRule).max(10).default([]),
  get nodes() {
    return z.array(FlowNodeSchema).max(20);
  },
});

const conditionNode = z.object({
  id: designId,
  kind: z.literal('condition'),
  name: designName,
  branches: z.array(branch).min(1).max(8),
});

export const FlowNodeSchema = z.discriminatedUnion('kind', [ApproverNodeSchema, CcNodeSchema, conditionNode]);
export type FlowNodeSchema = z.infer<typeof FlowNodeSchema>;

export const ApprovalFlow = z.object({ nodes: z.array(FlowNodeSchema).max(30) });
export type ApprovalFlow = z.infer<typeof ApprovalFlow>;

export const GENERIC_APPROVER_NODE_NAME = '审批人';

/** Who may file from a template. */
export const ApprovalVisibility = z.discriminatedUnion('type', [
  z.object({ type: z.literal('all') }),
  z.object({
    type: z.literal('custom'),
    departmentIds: z.array(uuid()).max(200).default([]),
    employeeIds: z.array(uuid()).max(500).default([]),
  }),
]);
export type ApprovalVisibility = z.infer<typeof ApprovalVisibility>;

/** What happens when a step finds no approver, or one who has left. */
const approverException = z.object({
  empty: z.enum(['auto_approve', 'transfer']).default('auto_approve'),
  emptyTransferTo: uuid().nullable().default(null),
  resign: z.enum(['remind_admin', 'auto_transfer']).default('remind_admin'),
  resignTransferTo: uuid().nullable().default(null),
});

const permissions = z.object({
  submitOnBehalf: z.boolean().default(false),
  viewRestricted: z.boolean().default(true),
  noEditFixedApprover: z.boolean().default(false),
  noDeleteFixedCc: z.boolean().default(false),
  allowRevokeAfterApprove: z.boolean().default(false),
  allowAddApprover: z.boolean().default(true),
});

const opinions = z.object({
  requireApprovalComment: z.boolean().default(false),
  requireRejectReason: z.boolean().default(true),
  requireSignatureOnApprove: z.boolean().default(false),
});

const timeWindow = z.object({
  allowPast: z.boolean().default(true),
  maxPastDays: z.int().min(0).max(3650).optional(),
});

// `prefault` and not `default`: the empty record is parsed, which fills in the defaults inside it.
export const ApprovalRules = z.object({
  notifyMembersOnPublish: z.boolean().default(false),
  exception: z.object({ approver: approverException.prefault({}) }).prefault({}),
  /** Which steps an approver who stands on several must decide; the others pass by themselves. */
  autoApproval: z.enum(['first_only', 'consecutive_only', 'every']).default('first_only'),
  selfApproval: z.enum(['auto_pass', 'self_approve']).default('auto_pass'),
  permissions: permissions.prefault({}),
  opinions: opinions.prefault({}),
  timeWindow: timeWindow.prefault({}),
  projectToSchedule: z.boolean().default(true),
});
export type ApprovalRules = z.infer<typeof ApprovalRules>;

/** The business types whose forms carry a start and an end. */
export const APPROVAL_TIME_RANGE_BUSINESS_TYPES: ApprovalBusinessType[] = ['leave', 'trip', 'outing', 'overtime'];

/** Filed here, or submitted by an outside system. */
export const ApprovalChannel = z.enum(['internal', 'external']);
export type ApprovalChannel = z.infer<typeof ApprovalChannel>;

export const ApprovalTemplateSummary = z.object({
  id: z.string(),
  name: z.string(),
  icon: z.string(),
  businessType: ApprovalBusinessType,
  description: z.string().nullable(),
  enabled: z.boolean(),
  version: z.number(),
  channel: ApprovalChannel,
  visibilityLabel: z.string(),
  fieldCount: z.number(),
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type ApprovalTemplateSummary = z.infer<typeof ApprovalTemplateSummary>;

export const ApprovalTemplateDto = ApprovalTemplateSummary.extend({
  visibility: ApprovalVisibility,
  formSchema: ApprovalFormSchema,
  flow: ApprovalFlow,
  rules: ApprovalRules,
  /** Of the people, roles and departments that the template refers to, by id. */
  names: z.record(z.string(), z.string()),
});
export type ApprovalTemplateDto = z.infer<typeof ApprovalTemplateDto>;

const templateName = filledText(40, '请输入模板名称');

export const CreateApprovalTemplateInput = z.object({
  name: templateName,
  businessType: ApprovalBusinessType.default('general'),
  icon: z.string().max(40).optional(),
});
export type CreateApprovalTemplateInput = z.infer<typeof CreateApprovalTemplateInput>;

export const UpdateApprovalTemplateSettingsInput = z.object({
  name: templateName,
  icon: z.string().max(40),
  description: trimmedText(200).optional(),
});
export type UpdateApprovalTemplateSettingsInput = z.infer<typeof UpdateApprovalTemplateSettingsInput>;

export const UpdateApprovalFormInput = z.object({ formSchema: ApprovalFormSchema });
export type UpdateApprovalFormInput = z.infer<typeof UpdateApprovalFormInput>;

export const UpdateApprovalFlowInput = z.object({ flow: ApprovalFlow });
export type UpdateApprovalFlowInput = z.infer<typeof UpdateApprovalFlowInput>;

export const UpdateApprovalRulesInput = z.object({ rules: ApprovalRules });
export type UpdateApprovalRulesInput = z.infer<typeof UpdateApprovalRulesInput>;

export const UpdateApprovalVisibilityInput = z.object({ visibility: ApprovalVisibility });
export type UpdateApprovalVisibilityInput = z.infer<typeof UpdateApprovalVisibilityInput>;

export const SetApprovalTemplateEnabledInput = z.object({ enabled: z.boolean() });
export type SetApprovalTemplateEnabledInput = z.infer<typeof SetApprovalTemplateEnabledInput>;

export const ApprovalTemplateOption = z.object({
  id: z.string(),
  name: z.string(),
  businessType: ApprovalBusinessType,
});
export type ApprovalTemplateOption = z.infer<typeof ApprovalTemplateOption>;

/** A template that the reader may file from. */
export const ApplicableTemplateDto = z.object({
  id: z.string(),
  name: z.string(),
  icon: z.string(),
  businessType: ApprovalBusinessType,
  description: z.string().nullable(),
  version: z.number(),
  formSchema: ApprovalFormSchema,
  /** The reader may file for somebody else. */
  submitOnBehalf: z.boolean(),
});
export type ApplicableTemplateDto = z.infer<typeof ApplicableTemplateDto>;

/** A template's name, with the type of its business unless the name says it already. */
export function approvalTemplateDisplay(templateName: string, businessType: string): string {
  const name = templateName.trim();
  const label = approvalTypeLabel(businessType, name);
  return label === name ? name : `${name}（${label}）`;
}

/** What an approver node is called until its designer names it. */
export function defaultApproverNodeName(rule: ApproverRule): ApprovalCopy | undefined {
  const summary = approverRuleSummary(rule);
  // "按直属上级" tells how the approver is found; the node's name starts at the person.
  return summary && { ...summary, text: `${summary.text.replace(/^按/, '')}审批` };
}
