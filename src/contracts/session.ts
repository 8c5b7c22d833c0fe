import { z } from 'zod';
import { detail } from './detail';

export const EmployeeLoginInput = z.object({
  email: z.string().trim().min(1, '请输入邮箱').regex(z.regexes.email, '邮箱格式不正确'),
  password: z.string().min(1, '请输入密码'),
});
export type EmployeeLoginInput = z.infer<typeof EmployeeLoginInput>;

/** Sign-in to the operations console. */
export const OpsLoginInput = z.object({
  account: z.string().trim().min(1, '请输入邮箱'),
  password: z.string().min(1, '请输入密码'),
});
export type OpsLoginInput = z.infer<typeof OpsLoginInput>;

const WEAK_PASSWORD = '密码至少 12 位，且需同时包含字母和数字';

export const ChangePasswordInput = z.object({
  currentPassword: z.string().min(1, '请输入当前密码'),
  newPassword: z
    .string()
    .min(12, WEAK_PASSWORD)
    .max(72, '密码最长 72 位')
    .regex(/[A-Za-z]/, WEAK_PASSWORD)
    .regex(/[0-9]/, WEAK_PASSWORD),
});
export type ChangePasswordInput = z.infer<typeof ChangePasswordInput>;

/** The parts of an enterprise's administration. */
export const EnterpriseModule = z.enum([
  'enterprise_settings',
  'org_structure',
  'roles',
  'knowledge',
  'skills',
  'digital_staff',
  'billing',
  'approvals',
  'apps',
  'announcements',
]);
export type EnterpriseModule = z.infer<typeof EnterpriseModule>;

/** The parts of the operations console. */
export const OpsModule = z.enum([
  'dashboard',
  'enterprises',
  'recharge_orders',
  'usage',
  'ledger',
  'skills',
  'mcp_services',
  'apps',
  'digital_staff',
  'channels',
  'models',
  'params',
  'call_monitor',
  'users',
  'roles',
  'deployments',
  'operation_logs',
]);
export type OpsModule = z.infer<typeof OpsModule>;

export const PermissionLevel = z.enum(['none', 'read', 'write']);
export type PermissionLevel = z.infer<typeof PermissionLevel>;

export const EnterprisePermissions = z.object({
  insightsView: z.boolean().default(false),
  modules: z.partialRecord(EnterpriseModule, PermissionLevel).default({}),
});
export type EnterprisePermissions = z.infer<typeof EnterprisePermissions>;

/** The signed-in employee. */
export const EmployeeSession = z.object({
  employeeId: z.string(),
  enterpriseId: z.string(),
  enterpriseName: z.string(),
  name: z.string(),
  email: z.string(),
  avatarFileId: z.string().nullable(),
  departmentId: z.string().nullable(),
  departmentName: z.string().nullable(),
  positionName: z.string().nullable(),
  roleName: z.string().nullable(),
  permissions: EnterprisePermissions,
  assistantName: z.string().nullable(),
  assistantId: z.string().nullish(),
  assistantAvatarFileId: z.string().nullish(),
});
export type EmployeeSession = z.infer<typeof EmployeeSession>;

const details = Object.entries(EmployeeSession.shape).map(([name, value]) => [name, detail(value)]);

/**
 * Demands nothing but who it is: whatever else a newer site changes in it must not lock anybody out. Without that it is
 * no answer of the site.
 */
export const SessionAnswer = z.object({
  session: z
    .looseObject({ ...Object.fromEntries(details), employeeId: z.string().min(1) })
    .transform((session) => session as unknown as EmployeeSession),
});
export const SignInAnswer = SessionAnswer.extend({ token: z.string().min(1) });

/** The signed-in user of the operations console. */
export const OpsSession = z.object({
  opsUserId: z.string(),
  account: z.string(),
  name: z.string(),
  email: z.string().nullable(),
  roleNames: z.array(z.string()),
  permissions: z.partialRecord(OpsModule, PermissionLevel),
});
export type OpsSession = z.infer<typeof OpsSession>;
