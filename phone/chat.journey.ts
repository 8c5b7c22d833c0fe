import { setTimeout as wait } from 'node:timers/promises';
import { expect } from '@playwright/test';
import { Assistant } from '../local-site/assistant/assistant';
import { sampleLongTalk } from '../local-site/chats/long-samples';
import { PASSWORD } from '../local-site/company';
import { test } from './fixtures';

test('somebody signs in by hand, and two people write to each other', async ({ start, startAs }) => {
  const [{ person: lin }, { person: chen }] = [start(), startAs('chen')];
  for (const label of ['同意并继续', '香港', '继续']) await lin.press(label);
  await lin.write('lin@example.com', '账号');
  await lin.write(PASSWORD, '密码');
  for (const label of ['立即登录', '同意并继续', '允许', '陈志远']) await lin.press(label);
  await chen.press('林晓雯');
  await chen.write('从另一台手机');
  await chen.press('发送');
  await lin.sees('从另一台手机');
  await lin.write('收到');
  await lin.press('发送');
  await chen.sees('收到');
  await chen.hold('收到');
  await chen.press('引用');
  await chen.sees('取消引用');
});

test('somebody goes back from a chat that still moves, again and again', async ({ startAs, site }) => {
  site.of(Assistant).paceMs = 100;
  const he = site.enterprise.people.find(({ name }) => name === '何俊杰')!;
  sampleLongTalk(site.talks, [site.enterprise.named('lin'), he], 60);
  const { person: lin } = startAs('lin');
  await lin.press('我的助理');
  await lin.write('发布会还缺什么？');
  await lin.press('发送');
  // The first closes the keyboard.
  for (let step = 0; step < 2; step++) lin.back();
  for (let time = 0; time < 4; time++) {
    await lin.press('何俊杰');
    await lin.sees(/^60：/);
    await lin.scroll(-600);
    lin.back();
    // The answer is still being written.
    await lin.press('我的助理');
    await lin.sees('停止生成');
    lin.back();
  }
});

test('a keyboard takes what one reads along with every frame, there and back', async ({ startAs, site }) => {
  const he = site.enterprise.people.find(({ name }) => name === '何俊杰')!;
  sampleLongTalk(site.talks, [site.enterprise.named('lin'), he], 60);
  const { person: lin } = startAs('lin');
  await lin.press('何俊杰');
  await lin.sees(/^59：/);
  await wait(500);
  await lin.scroll(-200);
  // A busy machine moves more slowly.
  const comeToRest = async () => {
    for (let top: number | null = null; top !== lin.scrolled(); await wait(500)) top = lin.scrolled();
  };
  // Whoever writes for the first time gets a higher field, which stays.
  await lin.write('');
  for (const turn of [() => lin.back(), () => lin.write('')]) {
    await comeToRest();
    const tops = [lin.scrolled()];
    const way = () => Math.abs(tops.at(-1)! - tops[0]!);
    void turn();
    for (let frame = 0; frame < 40 || (frame < 400 && way() < 300); frame++) {
      await wait(16);
      tops.push(lin.scrolled());
    }
    const [before, after] = [tops[0]!, tops.at(-1)!];
    expect(way()).toBe(300);
    // Never the other way in between.
    expect(tops).toEqual(tops.toSorted((one, other) => (one - other) * (after - before)));
  }
});
