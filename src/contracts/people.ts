import { z } from 'zod';
import { detail, text } from './detail';
import { listOf } from './list-of';

/** An employee in the enterprise's directory; whoever isn't "active" can't be chosen. */
export const DirectoryMember = z.object({
  id: z.string(),
  name: text,
  departmentName: detail(z.string()),
  positionName: detail(z.string()),
  // A site that tells no status lists only people who can be chosen.
  status: z.string().catch('active'),
});
export type DirectoryMember = z.infer<typeof DirectoryMember>;

/** The employees who have a picture of their own. */
export const EmployeeAvatars = z.object({ items: listOf(z.object({ id: z.string(), fileId: z.string() })) });
export type EmployeeAvatars = z.infer<typeof EmployeeAvatars>;

/** The employees who can no longer answer. */
export const InactiveEmployees = z.object({
  // Whatever other reason a newer site gives, nobody answers.
  items: listOf(z.object({ id: z.string(), status: z.enum(['disabled', 'departed']).catch('disabled') })),
});
export type InactiveEmployees = z.infer<typeof InactiveEmployees>;

export const DigitalEmployeeAvatars = z.object({
  items: listOf(z.object({ id: z.string(), icon: z.string(), color: z.string() })),
});
export type DigitalEmployeeAvatars = z.infer<typeof DigitalEmployeeAvatars>;

/** What a digital employee's mark may show. */
export const AVATAR_ICONS = [
  'file-text',
  'presentation',
  'table',
  'image',
  'video',
  'code',
  'search',
  'pen-line',
  'message-square',
  'mail',
  'calendar',
  'chart-bar',
  'database',
  'globe',
  'briefcase',
  'lightbulb',
  'target',
  'layers',
  'wand',
  'sparkles',
] as const;
export type AvatarIcon = (typeof AVATAR_ICONS)[number];

export const AVATAR_COLORS = [
  '#EEE8FE',
  '#E4ECFD',
  '#E1F3EC',
  '#FDF0DC',
  '#FCE6E6',
  '#E8F4FB',
  '#F1E9FB',
  '#E9F2E3',
  '#FDECDF',
  '#FBE7F1',
  '#E5EEF9',
  '#EAF5F2',
  '#F5EEE1',
  '#F9E9E4',
  '#E7EDF7',
  '#F0EAFB',
  '#E3F1F5',
  '#FAF0E3',
  '#F7E8EE',
  '#EDEFF3',
] as const;

/** The mark of a digital employee without one of its own: the same name gives the same mark in every client. */
export function defaultAvatar(name: string): { icon: AvatarIcon; color: string } {
  let hash = 0;
  for (let at = 0; at < name.length; at++) hash = (Math.imul(hash, 31) + name.charCodeAt(at)) >>> 0;
  return {
    icon: AVATAR_ICONS[hash % AVATAR_ICONS.length]!,
    color: AVATAR_COLORS[(hash >>> 8) % AVATAR_COLORS.length]!,
  };
}
