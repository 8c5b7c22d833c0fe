import { expect } from '@playwright/test';
import { rememberedBy } from '../journeys/fixtures';
import { PASSWORD, sampleId } from '../local-site/company';
import type { RunningSite } from '../local-site/server';
import { test } from './fixtures';
import type { Device } from './system/system';

/** The device of somebody whose sign-in has ended. */
function leftDevice(site: RunningSite): Partial<Device> {
  const store = Object.entries(rememberedBy(site, site.enterprise.named('lin')));
  return { store: Object.fromEntries(store.filter(([key]) => !key.includes('session'))) };
}

function tapOnMessage({ enterprise, talks }: RunningSite): Partial<Device> {
  const { id } = talks.between(enterprise.named('lin'), enterprise.named('chen'));
  return { tapped: { id: '1', title: '', body: '', data: { href: `/chat?c=${id}` } } };
}

const task = '准备季度产品评审';
const chats = /^同事对话 · /;

type Start = [
  how: string,
  device: (site: RunningSite) => Partial<Device> | undefined,
  shown: string,
  below?: string | RegExp,
];

/** How the app starts, what shows then, and where the way back leads. */
const STARTS: Start[] = [
  ['signed out', leftDevice, '立即登录'],
  ['while its site is suspended', ({ controls }) => void controls.suspend(), '重新检查'],
  ['when it is too old for its site', ({ controls }) => void controls.demandVersion('9.0.0'), '立即更新'],
  ['by a link', () => ({ link: `velmora://tasks/${sampleId('task', task)}` }), task, chats],
  ['by a notification', tapOnMessage, '可以，今晚先发你一版。', chats],
];

for (const [how, device, shown, below] of STARTS) {
  test(`the app starts ${how}`, async ({ startAs, site }) => {
    const { person } = startAs('lin', device(site));
    await person.sees(shown);
    if (!below) return;
    person.back();
    await person.sees(below);
  });
}

for (const isOpen of [false, true])
  test(`whoever has to sign in again first comes to what they tapped then, with the app open: ${isOpen}`, async ({
    startAs,
    site,
  }) => {
    const { tapped } = tapOnMessage(site);
    const { person, system, notifications } = startAs('lin', isOpen ? {} : { tapped });
    if (isOpen) {
      await person.press('日程');
      await person.press('对话');
      system.go('background');
    }
    site.enterprise.tokens.clear();
    if (isOpen) {
      notifications.tap(tapped!);
      system.go('active');
    }
    await person.write('lin@example.com', '账号');
    await person.write(PASSWORD, '密码');
    await person.press('立即登录');
    await person.sees('给 陈志远 发消息');
  });

test('what somebody tapped while their site was suspended shows once it is open again', async ({ startAs, site }) => {
  site.controls.suspend();
  const { person } = startAs('lin', tapOnMessage(site));
  await person.sees('重新检查');
  site.controls.resume();
  await person.press('重新检查');
  await person.sees('可以，今晚先发你一版。');
});

test('an app that Android has ended doesn’t lead in the evening where a notification led in the morning', async ({
  startAs,
  site,
}) => {
  const { tapped } = tapOnMessage(site);
  const device = { store: rememberedBy(site, site.enterprise.named('lin')), tapped: { ...tapped!, sentAt: 1 } };
  const chat = '给 陈志远 发消息';
  const morning = startAs('lin', device);
  await morning.person.sees(chat);
  const evening = startAs('lin', device);
  await evening.person.sees(chats);
  await evening.rests();
  expect(evening.person.reads()).not.toContain(chat);
});
