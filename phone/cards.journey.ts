import { Assistant } from '../local-site/assistant/assistant';
import { test } from './fixtures';

test('the assistant drafts a task, which is confirmed, worked on and finished on its card', async ({
  startAs,
  site,
}) => {
  site.of(Assistant).paceMs = 1;
  const { person: lin } = startAs('lin');
  await lin.press('我的助理');
  await lin.write('建一个任务「整理发布会问答」');
  await lin.press('发送');
  await lin.press('确认');
  await lin.sees('已创建');
  await lin.press('更新进度');
  await lin.write('60', '完成进度');
  await lin.press('确认');
  await lin.sees('60%');
  await lin.press('提交完成');
  await lin.sees('已完成');
});
