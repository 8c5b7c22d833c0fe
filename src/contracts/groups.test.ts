import { CreateGroupInput, groupSystemText } from './groups';

const BAD_TOPIC = '群聊主题为 2–10 个字';

test.each([
  [undefined, undefined],
  [' ', undefined],
  ['项目', undefined],
  [' 项 ', BAD_TOPIC],
  ['十一个字就已经放不下了啊', BAD_TOPIC],
])('a new group may be called %j: %j', (name, message) => {
  const { error } = CreateGroupInput.safeParse({ name, memberIds: ['11111111-1111-1111-1111-111111111111'] });
  expect(error?.issues.map((issue) => issue.message)).toEqual(message && [message]);
});

test.each([
  ['GROUP-SYSTEM-CREATE-01', { actor: '林晓', members: '周启明、陈默' }, '林晓 创建了群聊，成员：周启明、陈默'],
  ['GROUP-SYSTEM-CREATE-01', { actor: '林晓', members: '' }, '林晓 创建了群聊'],
  ['GROUP-SYSTEM-RENAME-01', { actor: '{name}', name: '$& 小组' }, '{name} 将群名称修改为「$& 小组」'],
  ['GROUP-SYSTEM-OWNER-TRANSFER-01', { actor: '林晓', successor: '周启明' }, '林晓 退出了群聊，周启明 成为新的群主'],
  ['GROUP-SYSTEM-MEMBER-LEAVE-01', {}, ' 退出了群聊'],
  ['GROUP-SYSTEM-PAINTED-09', { actor: '林晓' }, null],
  ['constructor', {}, null],
])('the note %s with %j reads "%s"', (key, params, text) => {
  expect(groupSystemText(key, params)).toBe(text);
});
