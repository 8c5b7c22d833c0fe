import type { Page } from '@playwright/test';
import { sampleId } from '../local-site/company';
import { Minutes } from '../local-site/meetings/minutes';
import { Recorder } from '../local-site/meetings/recorder';
import { Settings } from '../local-site/settings/settings';
import { button, expect, microphone, SOUND_RATE, test, text } from './fixtures';

/** Something to hear. */
const hum = Int16Array.from({ length: 10 * SOUND_RATE }, (_, i) => 9000 * Math.sin(i / 5));
test.use({ launchOptions: microphone({ name: 'room', samples: hum }) });

const id = sampleId('meeting', '需求梳理');

/** The meeting is planned for another day. */
async function start(page: Page) {
  await button(page, '开始会议').click();
  await button(page, '现在开始').click();
}

/** A long press shows what can be done. */
const unfold = (page: Page) => button(page, '正在录音：需求梳理').click({ delay: 800 });

test('a phone on the table records the meeting, catches up after an outage, and is paused and stopped elsewhere', async ({
  openAs,
  site,
}) => {
  const recorder = site.of(Recorder);
  recorder.lineSeconds = 1;
  const chen = await openAs('chen', `/meetings/${id}`);
  const lin = await openAs('lin', `/meetings/${id}`);
  await start(lin);
  await button(lin, '开始录音').last().click();
  await expect(text(chen, '录音中…')).toBeVisible();
  for (const page of [lin, chen]) await expect(text(page, '好，那我把竞品那一页放到附录里。')).toBeVisible();

  // On a small phone the host reads it, too.
  recorder.lineSeconds = 60;
  await lin.setViewportSize({ width: 360, height: 560 });
  await expect(text(lin, '好，那我把竞品那一页放到附录里。').last()).toBeInViewport({ ratio: 1 });
  recorder.lineSeconds = 1;

  // The site still holds the recording for the lost connection, and then takes it up again.
  recorder.refusal = '录音已在其他设备进行中';
  recorder.hangUp(id);
  await expect(text(lin, '连接中…')).toBeVisible();
  await lin.goBack();
  await expect(button(lin, '正在录音：需求梳理')).toHaveText('需求梳理 连接中…');
  recorder.refusal = null;
  await expect(button(lin, '正在录音：需求梳理')).toHaveText(/^需求梳理 00:\d\d$/);

  const counted = (await button(lin, '正在录音：需求梳理').textContent())!.split('00:')[1];
  await unfold(lin);
  await button(lin, '暂停录音').click();
  await expect(text(chen, /^已暂停 · 00:\d\d$/)).toBeVisible();
  const [, recorded = ''] = (await text(chen, /^已暂停/).textContent())!.split(' · ');
  const times = await text(chen, /^\d\d:\d\d$/).allTextContents();
  expect(times.filter((time) => time > recorded)).toEqual([]);
  const sound = recorder.soundOf(id);
  const samples = new Int16Array(sound.buffer, sound.byteOffset, sound.length / 2);
  expect(samples.some((sample) => Math.abs(sample) > 1000)).toBe(true);
  // All that the phone has counted came in, but for what was on its way when the line went.
  expect(samples.length / SOUND_RATE).toBeGreaterThan(Number(counted) - 0.5);

  await button(lin, '继续录音').click();
  await expect(button(lin, '暂停')).toBeVisible();
  await lin.goBack();
  await unfold(lin);
  site.of(Minutes).paceMs = 5000;
  await button(lin, '结束录音').click();
  await lin.getByRole('dialog').getByRole('button', { name: '确认结束' }).click();
  await expect(text(chen, 'AI 正在生成会议纪要…')).toBeVisible();
  await expect(button(lin, '正在录音：需求梳理')).toBeHidden();
});

test('a recording that is left without a line is finished later, and taken up again after a restart', async ({
  openAs,
  site,
}) => {
  const recorder = site.of(Recorder);
  const lin = await openAs('lin', `/meetings/${id}`);
  await start(lin);
  await button(lin, '开始录音').last().click();
  await expect(text(lin, '录音中…')).toBeVisible();
  recorder.refusal = '录音已在其他设备进行中';
  recorder.hangUp(id);
  await expect(text(lin, '00:03')).toBeVisible();
  const arrived = recorder.soundOf(id).length;
  await button(lin, '暂停').click();
  await expect(text(lin, /^已暂停 · 00:0\d$/)).toBeVisible();
  recorder.refusal = null;
  await expect.poll(() => recorder.soundOf(id).length - arrived).toBeGreaterThan(2 * SOUND_RATE);

  await button(lin, '继续录音').click();
  await expect(text(lin, '录音中…')).toBeVisible();
  // The site holds it for the lost line for a while.
  await lin.reload();
  await button(lin, '继续录音').click();
  await expect(button(lin, '暂停')).toBeVisible();
});

test('by the host’s setting only the phone on which they start the meeting records, and not again what they throw away', async ({
  openAs,
  site,
  personNamed,
}) => {
  site.of(Settings).meetingPrefs.set(personNamed('lin').id, { autoRecord: true });
  const page = `/meetings/${id}`;
  const tablet = await openAs('lin', page);
  const phone = await openAs('lin', page);
  await expect(button(tablet, '开始会议')).toBeVisible();
  await start(phone);
  await expect(button(phone, '暂停')).toBeVisible();
  await expect(text(tablet, /^录音在其他设备进行中/)).toBeVisible();

  await button(phone, '放弃录音').click();
  await phone.getByRole('dialog').getByRole('button', { name: '确认放弃' }).click();
  await expect(button(tablet, '开始录音')).toBeVisible();
  await phone.goto(page);
  await expect(button(phone, '开始录音')).toBeVisible();
  await phone.waitForTimeout(1500);
  for (const device of [phone, tablet]) expect(new URL(device.url()).pathname).toBe(page);
  await button(phone, '开始录音').click();
  await expect(text(phone, /^00:0[01]$/)).toBeVisible();
});
