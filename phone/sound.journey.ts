import { setTimeout as wait } from 'node:timers/promises';
import { expect } from '@playwright/test';
import { Calls } from '../local-site/calls/calls';
import { sampleId } from '../local-site/company';
import { MeetingRooms } from '../local-site/meetings/room';
import { test } from './fixtures';
import type { Phone } from './phone';

const linkTo = (title: string) => `velmora://meetings/${sampleId('meeting', title)}`;

test('a recording pauses, and says so, when an ordinary phone call takes the microphone', async ({ startAs }) => {
  const { person, sound } = startAs('lin', { link: linkTo('需求梳理') });
  await person.press('开始会议');
  await person.press('现在开始');
  await person.press('开始录音');
  await person.sees('录音中…');
  sound.isOnPhone = true;
  await person.sees('录音被系统中断，已暂停');
});

test('a call sounds where its button says, whenever earphones come and go', async ({ startAs }) => {
  const [{ person: lin, sound }, { person: chen }] = [startAs('lin'), startAs('chen')];
  await chen.sees('林晓雯');
  await lin.press('陈志远');
  await lin.press('语音通话');
  await chen.press('接听');
  const sounds = async (output: string, label: string) => {
    await expect.poll(() => sound.outputs.current).toBe(output);
    await lin.sees(label);
  };
  await sounds('earpiece', '听筒');
  sound.outputs.connect('headset');
  await sounds('headset', '听筒');
  sound.outputs.disconnect('headset');
  await sounds('earpiece', '听筒');
  await lin.press('听筒');
  await sounds('speaker', '扬声器');
  sound.outputs.connect('bluetooth');
  await sounds('bluetooth', '听筒');
  await lin.press('听筒');
  await sounds('speaker', '扬声器');
  await lin.press('扬声器');
  await sounds('bluetooth', '听筒');
  sound.outputs.disconnect('bluetooth');
  await sounds('earpiece', '听筒');
});

async function joinMeeting({ person }: Phone) {
  await person.press('进入会议');
  await person.press('加入会议');
}

test('whoever clears the list of recent apps stays in the meeting, is heard, and finds the way back', async ({
  startAs,
  site,
}) => {
  site.of(MeetingRooms).lineMs = 500;
  const link = linkTo('官网改版进度同步');
  const phone = startAs('lin', { link });
  await joinMeeting(phone);
  await phone.person.sees('参会人 · 1');
  phone.clearRecents();
  expect(phone.sound.isHeard).toBe(true);
  phone.reopen(`${link}/call`);
  await phone.person.press('离开');
  await expect.poll(() => phone.sound.service.notice).toBeNull();
});

/** Somebody in a meeting, who looks elsewhere in the app. */
async function inMeeting(startAs: (who: 'lin', device: { link: string }) => Phone) {
  const phone = startAs('lin', { link: linkTo('官网改版进度同步') });
  await joinMeeting(phone);
  await phone.person.sees('参会人 · 1');
  phone.person.back();
  phone.person.back();
  await phone.person.sees(/^返回会议/);
  return phone;
}

test('whoever takes back the consent to AI services is heard no longer', async ({ startAs }) => {
  const { person, sound } = await inMeeting(startAs);
  await person.press('我的');
  await person.press('隐私与政策');
  await person.press('撤回 AI 服务同意');
  await person.sees(/^正在进行的通话、会议或录音会立即结束。/);
  await person.press('撤回');
  await person.sees('同意并继续');
  await expect.poll(() => sound.service.notice).toBeNull();
  expect(person.reads()).not.toContain('返回会议');
});

test('whoever is in a meeting can leave it where the app shows nothing but a gate', async ({ startAs, site }) => {
  const { person, sound, system } = await inMeeting(startAs);
  site.controls.demandVersion('9.0.0');
  system.go('background');
  system.go('active');
  await person.sees('立即更新');
  await person.press(/^返回会议/);
  await person.press('离开');
  await expect.poll(() => sound.service.notice).toBeNull();
});

test('whoever puts the phone away as soon as they have pressed is in the meeting or the call all the same', async ({
  startAs,
  site,
}) => {
  const [joining, calling] = [startAs('lin', { link: linkTo('官网改版进度同步') }), startAs('chen')];
  await calling.person.press('林晓雯');
  site.controls.answerNext({ path: '*', method: 'POST', delayMs: 1500, times: 2 });
  await joinMeeting(joining);
  await calling.person.press('语音通话');
  for (const { system, sound } of [joining, calling]) {
    system.go('background');
    await expect.poll(() => sound.isHeard).toBe(true);
  }
});

test('a dictation ends when another chat covers the one it is for, and leaves there what was said', async ({
  startAs,
}) => {
  const { person } = startAs('lin');
  await person.press('陈志远');
  await person.press('语音输入');
  await person.press('允许');
  await person.sees(/^下周一/);
  person.follow(`velmora://chat?c=${sampleId('conversation', '新品发布会')}`);
  await person.sees('演示环境准备好了，随时可以彩排。');
  expect(person.reads()).not.toContain('录音中');
  person.back();
  await person.sees(/^下周一/);
});

test('whoever takes a phone call during a recording learns afterwards that it has paused, and where to go on', async ({
  startAs,
}) => {
  const { person, sound, system } = startAs('lin', { link: linkTo('需求梳理') });
  await person.press('开始会议');
  await person.press('现在开始');
  await person.press('开始录音');
  await person.sees('录音中…');
  person.back();
  person.back();
  await person.sees('正在录音：需求梳理');
  sound.isOnPhone = true;
  system.go('background');
  await expect.poll(() => sound.service.notice, { timeout: 10_000 }).toBe('录音已暂停 需求梳理');
  await wait(5000);
  sound.isOnPhone = false;
  system.go('active');
  await person.sees('录音被系统中断，已暂停');
  await person.press('录音已暂停：需求梳理');
  await person.press('继续录音');
  await person.sees('录音中…');
  expect(sound.service.notice).toBe('录音中… 需求梳理');
});

test('whoever taps on the notification of a call in a meeting learns why it doesn’t ring, and can take it after that', async ({
  startAs,
  site,
}) => {
  const { person, system, notifications } = await inMeeting(startAs);
  const { person: chen } = startAs('chen');
  system.go('background');
  await chen.press('林晓雯');
  await chen.press('语音通话');
  await expect.poll(() => site.of(Calls).running().length).toBe(1);
  const { id, conversationId } = site.of(Calls).running()[0]!.dto;
  const data = { kind: 'call', href: `/chat?c=${conversationId}&call=${id}` };
  const push = { id, title: '陈志远', body: '', data };
  notifications.receive(push);
  system.go('active');
  notifications.tap(push);
  await person.sees('你正在会议中，请先离开会议');
  await person.press(/^返回会议/);
  await person.press('离开');
  await person.press('接听');
  await chen.sees(/^00:\d\d$/);
});
