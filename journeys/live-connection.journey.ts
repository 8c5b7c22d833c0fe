import { expect, sendSignal, test } from './fixtures';

test('a lost connection shows after a while, and its return ends that', async ({ openAs, site, personNamed }) => {
  const page = await openAs('lin', '/chats');
  const strip = page.getByText('网络不稳定，正在重连…');
  await expect.poll(() => site.realtime.isOnline(personNamed('lin').id)).toBe(true);
  await page.clock.install();
  site.controls.refuseSockets(true);
  await expect(strip).toBeHidden();
  await page.clock.runFor(16_000);
  await expect(strip).toBeVisible();
  site.controls.refuseSockets(false);
  await page.clock.runFor(10_000);
  await expect(strip).toBeHidden();
});

test('the socket rests while the app is in the background', async ({ openAs, site, personNamed }) => {
  const page = await openAs('lin', '/chats');
  const isOnline = () => site.realtime.isOnline(personNamed('lin').id);
  await expect.poll(isOnline).toBe(true);
  await sendSignal(page, 'activity', 'background');
  await expect.poll(isOnline).toBe(false);
  await sendSignal(page, 'activity', 'active');
  await expect.poll(isOnline).toBe(true);
});
