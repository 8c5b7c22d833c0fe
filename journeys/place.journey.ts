import type { Page } from '@playwright/test';
import { sampleLongTalk } from '../local-site/chats/long-samples';
import type { Talk } from '../local-site/chats/talks';
import { button, expect, fingersOn, test } from './fixtures';

/** What one reads stays under one's eyes. */
const WIDTH = 390;
const HEIGHTS = { closed: 844, open: 520 };
const message = (page: Page, number: number) =>
  page
    .getByText(new RegExp(`^${number}：`))
    .locator('visible=true')
    .last();
const topOf = async (page: Page, number: number) => Math.round((await message(page, number).boundingBox())!.y);

/** Notes with every frame how far a text is below the list's upper edge, and above its lower one. */
async function watch(page: Page, words: string) {
  await page.evaluate((wanted) => {
    const seen: [number, number][] = [];
    Object.assign(window, { seen });
    const look = () => {
      const texts = [...document.querySelectorAll('.legend-list-content-container [dir=auto]')];
      const text = texts.findLast((one) => one.textContent?.startsWith(wanted));
      const list = text?.closest('.legend-list-content-container')?.parentElement?.getBoundingClientRect();
      if (!text?.checkVisibility({ opacityProperty: true }) || !list) return;
      const { top } = text.getBoundingClientRect();
      seen.push([Math.round(top - list.top), Math.round(list.bottom - top)]);
    };
    // The last that happens before a frame is painted: by then the app has answered to any other height.
    const last = new ResizeObserver(look);
    const probe = document.body.appendChild(document.createElement('i'));
    probe.style.cssText = 'position: fixed; visibility: hidden';
    const next = () => {
      probe.style.width = probe.style.width === '1px' ? '2px' : '1px';
      requestAnimationFrame(next);
    };
    last.observe(probe);
    next();
  }, words);
  return () => page.evaluate(() => (window as unknown as { seen: [number, number][] }).seen);
}

/** The system tells a new height with every frame while a keyboard comes or goes. */
async function turnKeyboard(page: Page, to: keyof typeof HEIGHTS) {
  const from = page.viewportSize()!.height;
  for (let step = 1; step <= 6; step++)
    await page.setViewportSize({ width: WIDTH, height: from + ((HEIGHTS[to] - from) * step) / 6 });
}

/** Drags the list by a finger, which rests before it goes, so that nothing glides on. */
async function drag(page: Page, by: number, halfWay = async () => {}) {
  const touch = await fingersOn(page);
  await touch('touchStart', { x: 195, y: 250 });
  for (let step = 1; step <= 10; step++) {
    await touch('touchMove', { x: 195, y: 250 + (by * step) / 10 });
    if (step === 5) await halfWay();
  }
  await page.waitForTimeout(150);
  await touch('touchEnd');
  await page.waitForTimeout(300);
}

test.describe('in a long conversation', () => {
  let talk: Talk;
  let page: Page;
  let hear: (text: string) => void;
  test.beforeEach(async ({ site, personNamed, openAs }) => {
    const chen = personNamed('chen');
    talk = sampleLongTalk(site.talks, [personNamed('lin'), chen], 400);
    hear = (text) => void site.talks.append(talk, { senderType: 'user', senderId: chen.id, content: { text } });
    page = await openAs('lin', `/chat/${talk.id}`);
    await expect(message(page, 400)).toBeInViewport();
    await page.waitForTimeout(500);
  });

  test('a keyboard that comes and goes moves the text with the field, a little way above the end', async () => {
    await drag(page, 210);
    const before = await topOf(page, 397);
    const seen = await watch(page, '397：');
    for (const to of ['open', 'closed', 'open', 'closed'] as const) {
      await turnKeyboard(page, to);
      await page.waitForTimeout(300);
    }
    expect(await topOf(page, 397)).toBe(before);
    const above = (await seen()).map(([, fromField]) => fromField);
    expect(Math.max(...above) - Math.min(...above)).toBeLessThan(3);
  });

  test('a drag that closes the keyboard is not fought', async () => {
    await drag(page, 400);
    await turnKeyboard(page, 'open');
    await page.waitForTimeout(300);
    const before = await topOf(page, 394);
    await drag(page, 100, () => turnKeyboard(page, 'closed'));
    const moved = (await topOf(page, 394)) - before;
    // A finger has to move a little before that counts as a drag.
    expect(moved).toBeGreaterThan(80);
    expect(moved).toBeLessThanOrEqual(100);
  });

  test('a phone that is turned inside a long text shows the same part of it', async () => {
    const paragraph = (_: unknown, index: number) => `第 ${index + 1} 段：${'合同里的每一条都要逐字核对。'.repeat(5)}`;
    hear(Array.from({ length: 40 }, paragraph).join('\n'));
    const long = page.getByText('第 1 段：').locator('visible=true').last();
    await expect(long).toBeAttached();
    await page.mouse.move(195, 300);
    await page.mouse.wheel(0, -1500);
    await page.waitForTimeout(500);
    /** How much of the text has gone by the upper edge. */
    const readShare = async () => {
      const { y, height } = (await long.boundingBox())!;
      return (60 - y) / height;
    };
    const before = await readShare();
    expect(before).toBeGreaterThan(0.2);
    for (const size of [
      { width: 844, height: 390 },
      { width: 390, height: 844 },
    ]) {
      await page.setViewportSize(size);
      await page.waitForTimeout(700);
      expect(Math.abs((await readShare()) - before)).toBeLessThan(0.02);
    }
  });

  for (const [what, count, lines] of [
    ['what is new, if all of it has room', 4, 1],
    ['where it begins, if it is more than that', 5, 12],
  ] as const)
    test(`whoever comes to unread messages sees at once ${what}`, async ({ site, personNamed }) => {
      const say = (from: number) => {
        for (let number = from; number < from + count; number++) hear(`${number}：还没有读过${'\n还有'.repeat(lines)}`);
      };
      const comeTo = async (first: number, come: () => Promise<unknown>) => {
        const seen = await watch(page, `${first}：`);
        await come();
        await expect(message(page, first)).toBeInViewport();
        await page.waitForTimeout(700);
        const tops = (await seen()).map(([top]) => top);
        expect(Math.max(...tops) - Math.min(...tops)).toBeLessThan(3);
        if (lines === 1) await expect(message(page, first + count - 1)).toBeInViewport({ ratio: 1 });
      };
      await button(page, '历史记录').click();
      say(401);
      // What comes only once one is back moves the rest.
      await expect(page.getByText(`${400 + count}：`).first()).toBeAttached();
      await comeTo(401, () => page.goBack());

      site.talks.read(talk, personNamed('lin').id, talk.messages.at(-1)!.seq);
      await page.goto('/chats');
      const row = page.getByText(/^40\d：/).first();
      await expect(row).toBeVisible();
      say(411);
      await expect(page.getByText(new RegExp(`^${410 + count}：`)).first()).toBeVisible();
      await comeTo(411, () =>
        page
          .getByText(/^41\d：/)
          .first()
          .click(),
      );
    });

  test('whoever reads what a returning line has brought is offered the way up, and led nowhere', async ({ site }) => {
    site.controls.refuseSockets(true);
    for (let number = 401; number <= 414; number++) hear(`${number}：还没有读过${'\n还有'.repeat(3)}`);
    await expect(message(page, 414)).toBeInViewport();
    await page.waitForTimeout(2500);
    site.controls.refuseSockets(false);
    await expect(button(page, '14 条新消息')).toBeVisible();
    await expect(message(page, 414)).toBeInViewport();
  });

  test('whoever answers an old message sees the answer, and the way to what is new', async () => {
    await page.goto('/chats');
    for (let number = 401; number <= 425; number++) hear(`${number}：还没有读过`);
    await page.goto(`/chat/${talk.id}?m=${talk.messages[99]!.id}`);
    await expect(message(page, 100)).toBeInViewport();
    await page.getByRole('textbox').locator('visible=true').fill('426：就这样');
    await button(page, '发送').click();
    await expect(button(page, '25 条新消息')).toBeVisible();
    await expect(message(page, 426)).toBeInViewport();
  });

  test('newer pages take nobody along who reads on from an old message, nor does the last one', async () => {
    await button(page, '历史记录').click();
    await page.getByRole('textbox', { name: '搜索消息、卡片、附件、图片' }).fill('100：');
    await page.getByRole('button', { name: /, 100：/ }).click();
    await expect(message(page, 100)).toBeInViewport();
    await page.mouse.move(195, 400);
    const more = button(page, '加载更新消息');
    for (let last = 0; last < 350; ) {
      await expect(async () => {
        await page.mouse.wheel(0, 3000);
        await expect(more).toBeInViewport({ ratio: 1, timeout: 200 });
      }).toPass();
      const texts = await page
        .getByText(/^\d+：/)
        .locator('visible=true')
        .allInnerTexts();
      last = Math.max(...texts.map((text) => Number.parseInt(text, 10)));
      const before = await topOf(page, last);
      await more.click();
      await expect(message(page, last + 1)).toBeAttached();
      await page.waitForTimeout(300);
      expect(Math.abs((await topOf(page, last)) - before)).toBeLessThan(3);
    }
    await expect(more).toBeHidden();
  });
});
