import { expect } from '@playwright/test';
import { Calls } from '../local-site/calls/calls';
import { Rooms } from '../local-site/rooms/rooms';
import { CALL_ROOM_NAME_PREFIX } from '../src/contracts/calls';
import { test } from './fixtures';

test('a call rings on the other phone, is answered there, and leaves what was said', async ({ startAs, site }) => {
  site.of(Calls).lineMs = 500;
  const [{ person: lin }, { person: chen, sound }] = [startAs('lin'), startAs('chen')];
  await chen.sees('林晓雯');
  await lin.press('陈志远');
  await lin.press('语音通话');
  await lin.sees('正在呼叫…');
  await expect.poll(() => sound.tone).toBe('ring');
  await chen.press('接听');
  for (const one of [lin, chen]) {
    await one.sees('挂断');
    await one.sees(/^00:\d\d$/);
  }
  expect(sound.tone).toBeNull();
  await chen.press('静音');
  await chen.sees('取消静音');
  await lin.press('挂断');
  await chen.sees(/^通话已结束/);
  await lin.press(/^语音通话 00:\d\d, 查看转写$/);
  await lin.sees('与 陈志远 的语音通话');
});

test('a call can be given up while the phone still looks for its room', async ({ startAs, site }) => {
  const rooms = site.of(Rooms);
  const access = rooms.access.bind(rooms);
  rooms.access = (...whom) => ({ ...access(...whom), url: 'ws://site/nobody-answers-here' });
  const { person } = startAs('lin');
  await person.press('陈志远');
  await person.press('语音通话');
  await person.sees('正在呼叫…');
  await person.press('取消');
  await person.sees('语音输入');
});

test('whoever loses the line in a call talks on once it is back, and the other one reads why nobody speaks', async ({
  startAs,
  site,
}) => {
  const [{ person: lin, network, system }, { person: chen }] = [startAs('lin'), startAs('chen')];
  const talk = () => Promise.all([lin, chen].map((one) => one.sees(/^\d\d:\d\d$/)));
  await chen.sees('林晓雯');
  await lin.press('陈志远');
  await lin.press('语音通话');
  await chen.sees('接听');
  const [call] = site.of(Calls).running();
  const inRoom = () => site.of(Rooms).in(CALL_ROOM_NAME_PREFIX + call!.dto.id);
  await expect.poll(inRoom).toHaveLength(1);
  network.loseLine();
  await expect.poll(inRoom, { timeout: 10_000 }).toHaveLength(0);
  await chen.press('接听');
  await chen.sees('等待对方接入…');
  network.findLine();
  await talk();
  network.loseLine();
  await lin.sees('网络不佳，正在重新连接…');
  await chen.sees('对方连接中断，等待重连…');
  network.findLine();
  await talk();
  // The room's library takes a line that goes for an error.
  const isOfLine = (fault: string) => /console\.error: (fetch failed|publisher data|Received leave)/.test(fault);
  system.faults.splice(0, Infinity, ...system.faults.filter((fault) => !isOfLine(fault)));
});
