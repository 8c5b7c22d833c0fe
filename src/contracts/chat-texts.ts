import { lookupTable } from './lookup-table';
import { type Sentence, sentence } from './sentence';

// What the site itself writes into conversations.

/** The assistant's first message. */
export const WELCOME_MESSAGE =
  '我是你的 AI 助理，可以帮你安排个人日程、创建任务、组织会议，也可以查询你的工作安排。涉及写入或发送给他人的操作都会先让你确认。';

const created = sentence('{actor} 创建了群聊');
const createdWithMembers = sentence('{actor} 创建了群聊，成员：{members}');

/** What happens to a group is told in its conversation by a note of one of these keys. */
const GROUP_NOTES = {
  'GROUP-SYSTEM-CREATE-01': (params: Record<string, unknown>) =>
    (params.members ? createdWithMembers : created)(params),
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
export type GroupSystemEvent = keyof typeof GROUP_NOTES;
export const GROUP_SYSTEM_EVENTS = Object.keys(GROUP_NOTES) as GroupSystemEvent[];

const KNOWN_NOTES = lookupTable<Sentence>(GROUP_NOTES);

/** The text of a group note, or null for a key that this version does not know. */
export const groupSystemText = (key: string, params: Record<string, unknown>): string | null =>
  KNOWN_NOTES[key]?.(params) ?? null;
