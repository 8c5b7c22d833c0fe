import { CreateGroupInput } from './groups';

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
