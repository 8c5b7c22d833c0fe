import { z } from 'zod';
import { flag, optionalText, text, textOrNull } from './detail';
import { listOf } from './list-of';
import { type Sentence, sentence, trimmedText, uuid } from './primitives';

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

/** What happens to a group is told in its conversation by a note of one of these keys. */
export const GroupSystemEvent = z.enum([
  'GROUP-SYSTEM-CREATE-01',
  'GROUP-SYSTEM-RENAME-01',
  'GROUP-SYSTEM-MEMBER-JOIN-01',
  'GROUP-SYSTEM-MEMBER-REMOVE-01',
  'GROUP-SYSTEM-MEMBER-LEAVE-01',
  'GROUP-SYSTEM-OWNER-TRANSFER-01',
  'GROUP-SYSTEM-DISSOLVED-01',
  'GROUP-SYSTEM-MEMBER-DEPARTED-01',
  'GROUP-SYSTEM-OWNER-DEPARTED-01',
  'GROUP-SYSTEM-OWNER-DISABLED-01',
]);
export type GroupSystemEvent = z.infer<typeof GroupSystemEvent>;

const created = sentence('{actor} 创建了群聊');
const createdWithMembers = sentence('{actor} 创建了群聊，成员：{members}');

const NOTES: Record<GroupSystemEvent, Sentence> = {
  'GROUP-SYSTEM-CREATE-01': (params) => (params.members ? createdWithMembers : created)(params),
  'GROUP-SYSTEM-RENAME-01': sentence('{actor} 将群名称修改为「{name}」'),
  'GROUP-SYSTEM-MEMBER-JOIN-01': sentence('{actor} 邀请 {members} 加入群聊'),
  'GROUP-SYSTEM-MEMBER-REMOVE-01': sentence('{actor} 将 {members} 移出群聊'),
  'GROUP-SYSTEM-MEMBER-LEAVE-01': sentence('{actor} 退出了群聊'),
  'GROUP-SYSTEM-OWNER-TRANSFER-01': sentence('{actor} 退出了群聊，{successor} 成为新的群主'),
  'GROUP-SYSTEM-DISSOLVED-01': sentence('{actor} 解散了群聊'),
  'GROUP-SYSTEM-MEMBER-DEPARTED-01': sentence('{member} 已离职，退出了群聊'),
  'GROUP-SYSTEM-OWNER-DEPARTED-01': sentence('{member} 已离职，{successor} 成为新的群主'),
  'GROUP-SYSTEM-OWNER-DISABLED-01': sentence('{member} 的账号已停用，{successor} 成为新的群主'),
};

/** The text of a group note, or null for a key that this version does not know. */
export function groupSystemText(key: string, params: Record<string, unknown>): string | null {
  const known = GroupSystemEvent.safeParse(key);
  return known.success ? NOTES[known.data](params) : null;
}
