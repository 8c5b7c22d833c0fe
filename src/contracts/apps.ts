import { z } from 'zod';
import { flag, text } from './detail';

/** What an enterprise may let an app do. */
export const AppScope = z.enum([
  'profile',
  'org:read',
  'tasks:read',
  'tasks:write',
  'meetings:read',
  'files:read',
  'conversations:read',
  'insights:read',
  'approvals:read',
  'approvals:write',
  'schedules:read',
  'schedules:write',
  'projects:read',
  'projects:write',
  'tasks:publish',
  'notifications:publish',
  'org:offboard',
  'channels:read',
]);
export type AppScope = z.infer<typeof AppScope>;

// Any text, so that one scope that is newer than this app doesn't take every app away from people.
const scopes = z.array(z.string());

/** An enterprise app as the employee sees it. */
export const EnterpriseApp = z.object({
  id: z.string(),
  /** Names the app in addresses and in the reminder preferences. */
  key: z.string(),
  name: text,
  entryUrl: z.string(),
  installed: flag,
  enabled: flag,
  availability: z.enum(['available', 'coming']).catch('coming'),
  accessible: flag,
  grantedScopes: scopes.catch([]),
});
export type EnterpriseApp = z.infer<typeof EnterpriseApp>;

const named = z.looseObject({ id: z.string(), name: z.string() });

/** What an app's page learns of the employee; it is handed on whole, with fields that this app doesn't know. */
export const AppUser = z.looseObject({
  id: z.string(),
  name: z.string(),
  email: z.string(),
  avatarUrl: z.string().nullable(),
  department: named.nullable(),
  position: z.string().nullable(),
  role: z.string().nullable(),
  appRole: z.looseObject({ code: z.string(), name: z.string() }).nullable(),
  enterprise: named,
});
export type AppUser = z.infer<typeof AppUser>;

/** Lets an app's page act for the employee until `expiresAt`. */
export const EmbedToken = z.object({
  token: z.string(),
  expiresAt: z.string(),
  user: AppUser,
  scopes,
  entryUrl: z.string(),
  standalone: z.boolean(),
  appName: z.string(),
});
export type EmbedToken = z.infer<typeof EmbedToken>;

/** Where a to-do of an app is handled: `route` lies inside the app. */
export const AppTaskHandleDto = z.object({
  appKey: z.string(),
  appName: z.string(),
  entryUrl: z.string(),
  route: z.string(),
  title: z.string(),
  actionLabel: z.string(),
});
export type AppTaskHandleDto = z.infer<typeof AppTaskHandleDto>;

export const PersonalSkillsPolicy = z.enum(['allow', 'storeOnly', 'forbid']);
export type PersonalSkillsPolicy = z.infer<typeof PersonalSkillsPolicy>;

export const SkillPolicyDto = z.object({
  personalSkills: PersonalSkillsPolicy,
  memberSubmissions: z.enum(['allow', 'forbid']),
});
export type SkillPolicyDto = z.infer<typeof SkillPolicyDto>;

/** The employee's skill library, of which this app reads only the policy. */
export const SkillLibraryDto = z.object({ policy: SkillPolicyDto });
export type SkillLibraryDto = z.infer<typeof SkillLibraryDto>;
