import { groupSystemText } from './chat-texts';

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
