import { sampleId } from '../local-site/company';
import { test } from './fixtures';

const chat = sampleId('conversation', '新品发布会');
const push = (title: string, href: string) => ({ id: href, title, body: '看一下', data: { href } });

test('links and notifications lead to their screens, on a cold and on a warm start', async ({ startAs }) => {
  const linked = startAs('lin', { link: `velmora://chat/${chat}` });
  await linked.person.sees(/^新品发布会$/);
  linked.person.back();
  await linked.person.sees(/^群聊 · /);
  linked.person.follow('https://hk.velmora.example/projects');
  await linked.person.press('官网改版');

  const tapped = startAs('lin', { tapped: push('提醒', '/work?reminders=1') });
  await tapped.person.sees('提醒偏好');
  tapped.system.go('background');
  tapped.notifications.tap(push('新消息', `/chat?c=${chat}`));
  tapped.system.go('active');
  await tapped.person.sees('输入群聊消息');
  // What comes while the app is in front is told by the app itself.
  tapped.notifications.receive(push('提醒', '/work?reminders=1'));
  await tapped.person.press(/看一下/);
  await tapped.person.sees('提醒偏好');
});

test('somebody with an English phone reads and writes English', async ({ startAs }) => {
  const { person } = startAs('lin', { languages: ['en-GB', 'zh-Hant-HK'] });
  for (const tab of ['Schedule', 'Collaboration', 'Me', 'Chats']) await person.press(tab);
  await person.press('陈志远');
  await person.write('Good morning');
  await person.press('Send');
  await person.sees('Good morning');
});
