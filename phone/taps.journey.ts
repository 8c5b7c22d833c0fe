import { test } from './fixtures';

test('whoever taps twice to leave somebody out keeps the next one', async ({ startAs }) => {
  const { person } = startAs('lin');
  for (const name of ['协同', '新建协同空间', '添加成员', /^陈志远/, /^韦嘉敏/, '确定（2）']) await person.press(name);
  await person.pressTwice(/^移除 /);
  await person.sees('已选 1 人');
});
