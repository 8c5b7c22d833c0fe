import { z } from 'zod';
import { flag, optionalText, text, textOrNull } from './detail';
import { listOf } from './list-of';
import { trimmedText, uuid } from './primitives';

const BAD_TOPIC = '群聊主题为 2–10 个字';

export const CreateGroupInput = z.object({
  /** The group's topic; the site names a group without one. */
  name: trimmedText(10, BAD_TOPIC)
    .refine((name) => name.length !== 1, BAD_TOPIC)
    .optional(),
  memberIds: z.array(uuid()).min(1, '请至少选择一位成员'),
  ownerId: uuid().optional(),
});
export type CreateGroupInput = z.infer<typeof CreateGroupInput>;

const BAD_NAME = '群名称为 2–10 个字';

export const RenameGroupInput = z.object({ name: z.string().trim().min(2, BAD_NAME).max(10, BAD_NAME) });
export type RenameGroupInput = z.infer<typeof RenameGroupInput>;

export const InviteMembersInput = z.object({ memberIds: z.array(uuid()).min(1) });
export type InviteMembersInput = z.infer<typeof InviteMembersInput>;

export const GroupMember = z.object({
  employeeId: z.string(),
  name: text,
  departmentName: textOrNull,
  positionName: optionalText,
  role: z.enum(['owner', 'member']).catch('member'),
  joinedAt: text,
});
export type GroupMember = z.infer<typeof GroupMember>;

export const GroupDetail = z.object({
  id: z.string(),
  name: text,
  ownerId: textOrNull,
  members: listOf(GroupMember).catch([]),
  dissolvedAt: textOrNull,
  /** Whether the reader owns the group. */
  isOwner: flag,
});
export type GroupDetail = z.infer<typeof GroupDetail>;
