import { expect } from '@playwright/test';
import { Calls } from '../local-site/calls/calls';
import { sampleId } from '../local-site/company';
import { Reminders } from '../local-site/reminders/reminders';
import { REMINDER_COPY } from '../src/contracts/reminders';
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

for (const tagged of [true, false])
  test(`what is read or over leaves the list of notifications, though Android tells only their words, or their tag: ${tagged}`, async ({
    startAs,
    site,
  }) => {
    const [here, elsewhere, { person: chen }] = [startAs('lin'), startAs('lin'), startAs('chen')];
    const [lin, other] = [site.enterprise.named('lin'), site.enterprise.named('chen')];
    await here.person.sees('陈志远');
    await chen.press('林晓雯');
    here.system.go('background');
    await chen.press('语音通话');
    await elsewhere.person.press('接听');
    const { id: callId } = site.of(Calls).running()[0]!.dto;
    await chen.press('挂断');
    await chen.write('三点见');
    await chen.press('发送');

    const reminder = site
      .of(Reminders)
      .of(lin.id)
      .find(({ readAt }) => !readAt)!;
    const { title, preview } = REMINDER_COPY[reminder.templateKey]!(reminder.params);
    const told = [
      ['called', '陈志远 来电', '语音通话 · 点击接听', `call:${callId}`],
      ['said', '陈志远', '三点见', `conversation:${site.talks.between(lin, other).id}`],
      ['due', title, preview, `reminder:${reminder.id}`],
      ['unread', '新品发布会', '韦嘉敏：看一下', `conversation:${chat}`],
    ] as const;
    for (const [id, title, body, tag] of told)
      here.notifications.receive({ id, title, body, data: {}, ...(tagged && { tag }) });
    const shown = () => here.notifications.shown.map(({ id }) => id);
    await elsewhere.person.press('陈志远');
    await elsewhere.person.sees('三点见');
    here.system.go('active');
    await expect.poll(shown).toEqual(['due', 'unread']);
    await here.person.press(/^提醒/);
    await here.person.press('全部标为已读');
    await expect.poll(shown).toEqual(['unread']);
  });

test('a question that is open when the site ends the sign-in doesn’t stay above the login page', async ({
  startAs,
  site,
}) => {
  const { person } = startAs('lin');
  await person.press('我的');
  await person.press('隐私与政策');
  await person.press('撤回 AI 服务同意');
  await person.sees('撤回');
  site.controls.revoke(site.enterprise.named('lin').id);
  await person.sees('登录已过期，请重新登录');
});

test('the system’s dialog for a day doesn’t cover the chat that a notification leads to', async ({ startAs }) => {
  const { person, notifications } = startAs('lin', { link: 'velmora://tasks/new' });
  await person.press(/^计划结束, 1/);
  await person.sees('确认');
  notifications.tap(push('新消息', `/chat?c=${chat}`));
  await person.sees('输入群聊消息');
});
