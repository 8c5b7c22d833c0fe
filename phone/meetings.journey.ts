import { setTimeout as wait } from 'node:timers/promises';
import { expect } from '@playwright/test';
import { sampleId } from '../local-site/company';
import { Recorder } from '../local-site/meetings/recorder';
import { MeetingRooms } from '../local-site/meetings/room';
import { test } from './fixtures';

const linkTo = (title: string) => `velmora://meetings/${sampleId('meeting', title)}`;

test('a meeting is recorded, also behind other apps and after an outage, and written up', async ({ startAs, site }) => {
  const recorder = site.of(Recorder);
  recorder.lineSeconds = 1;
  const { person, system } = startAs('lin', { link: linkTo('需求梳理') });
  await person.press('开始会议');
  await person.press('现在开始');
  await person.press('开始录音');
  await person.sees('录音中…');
  system.go('background');
  // The site still holds the recording for the lost line.
  recorder.refusal = '录音已在其他设备进行中';
  recorder.hangUp(sampleId('meeting', '需求梳理'));
  system.go('active');
  await person.sees('连接中…');
  recorder.refusal = null;
  await person.sees('录音中…');
  await person.sees('评审的材料我看过了，第二部分可以再短一点。');
  await person.press('结束会议');
  await person.sees(/^会议原定于 .+ 开始，现在还没到时间。\s+结束后.+录音将一并结束/);
  await person.press('确认结束');
  await person.press('会议纪要');
  await person.sees('会议概要');
});

test('two people meet in a room, and one is elsewhere when the host ends it', async ({ startAs, site }) => {
  site.of(MeetingRooms).lineMs = 500;
  const [song, lin] = (['song', 'lin'] as const).map(
    (who) => startAs(who, { link: linkTo('官网改版进度同步') }).person,
  );
  for (const person of [song!, lin!]) {
    await person.press('进入会议');
    // The meeting is planned for another day, which only its host is asked about.
    if (person === song) await person.press('现在开始');
    await person.press('加入会议');
  }
  for (const person of [song!, lin!]) await person.sees('参会人 · 2');
  await lin!.press('字幕');
  await lin!.sees('好，那我把竞品那一页放到附录里。');
  lin!.back();
  await lin!.sees('返回会议 官网改版进度同步');
  await song!.press('结束会议');
  await song!.press('确认结束');
  await lin!.sees('会议已结束');
});

test('a host who has only tried the room can still call the meeting off, which lets out whoever waits there', async ({
  startAs,
  site,
}) => {
  site.of(MeetingRooms).lineMs = 500;
  const [song, lin] = (['song', 'lin'] as const).map(
    (who) => startAs(who, { link: linkTo('官网改版进度同步') }).person,
  );
  await song!.press('进入会议');
  await song!.press('现在开始');
  await song!.press('加入会议');
  await lin!.sees('进行中');
  await song!.press('字幕');
  await song!.sees('评审的材料我看过了，第二部分可以再短一点。');
  await song!.press('离开');
  await song!.sees('待开始');
  await lin!.press('进入会议');
  await lin!.press('加入会议');
  await lin!.sees('参会人 · 1');
  await song!.press('更多会议操作');
  await song!.press('取消会议');
  await song!.write('客户改期');
  await song!.press('确认取消');
  await lin!.sees('已取消');
});

test('whoever closes the way into a meeting while it still joins stays outside', async ({ startAs, site }) => {
  const { person, sound } = startAs('lin', { link: linkTo('官网改版进度同步') });
  await person.press('进入会议');
  site.controls.answerNext({ path: '*', method: 'POST', delayMs: 1500 });
  await person.press('加入会议');
  await expect.poll(() => sound.service.notice).toBeTruthy();
  person.back();
  await expect.poll(() => sound.service.notice).toBeNull();
  await wait(3000);
  expect(sound.service.notice).toBeNull();
  await person.press('进入会议');
  await person.press('加入会议');
  await person.sees('参会人 · 1');
});
