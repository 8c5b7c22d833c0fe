import type { Page } from '@playwright/test';
import { Assistant } from '../local-site/assistant/assistant';
import { sampleLongTalk } from '../local-site/chats/long-samples';
import type { Talk } from '../local-site/chats/talks';
import { button, expect, fingersOn, sendSignal, test, text } from './fixtures';

const field = (page: Page) => page.getByRole('textbox');

/** A text on the screen in front; the list of chats, which quotes it too, lies hidden behind. */
const shown = (page: Page, text: string | RegExp) => page.getByText(text).locator('visible=true');

async function say(page: Page, text: string) {
  await field(page).fill(text);
  await page.getByRole('button', { name: '发送' }).click();
}

test('talks with the assistant, stops a reply and asks for another', async ({ openAs, site, personNamed }) => {
  const talk = site.talks.withAssistant(personNamed('lin'));
  site.of(Assistant).paceMs = 100;
  const page = await openAs('lin', `/chat/${talk.id}`);
  await say(page, '项目进展如何？');
  await expect(field(page)).toHaveValue('');
  await expect(shown(page, '项目进展如何？')).toBeInViewport();
  await expect(shown(page, '整体进度正常')).toBeVisible();

  await page.getByRole('button', { name: '停止生成' }).click();
  await expect(shown(page, '已停止生成')).toBeInViewport();
  site.of(Assistant).paceMs = 2;
  await page.getByRole('button', { name: '重试' }).click();
  await expect(shown(page, '要我把第三步直接约成会议吗？')).toBeInViewport();
  await expect(shown(page, '企业知识（2）')).toBeVisible();
});

test('a long answer keeps its end in view, misses nothing after a lost line, and stays when it is stopped', async ({
  openAs,
  site,
  personNamed,
}) => {
  const assistant = site.of(Assistant);
  const text = Array.from({ length: 150 }, (_, index) => `第 ${index + 1} 条：请在周五之前确认。`).join('\n\n');
  assistant.when(/全部列出来/, () => ({ text }));
  assistant.paceMs = 20;
  const page = await openAs('lin', `/chat/${site.talks.withAssistant(personNamed('lin')).id}`);
  await say(page, '全部列出来');
  await expect(shown(page, /^第 12 条/)).toBeInViewport();
  const end = shown(page, '▍');
  for (let look = 0; look < 20; look++) await expect(end).toBeInViewport({ ratio: 1, timeout: 2000 });

  await page.context().setOffline(true);
  site.controls.refuseSockets(true);
  await page.waitForTimeout(1000);
  site.controls.refuseSockets(false);
  await page.context().setOffline(false);
  await expect(shown(page, /^第 40 条/)).toBeInViewport({ timeout: 15_000 });
  await page.getByRole('button', { name: '停止生成' }).click();
  await expect(shown(page, '已停止生成')).toBeInViewport();
  // A screen reader is told the beginning in one piece.
  const read = await page.getByText(/^第 \d+ 条[^。]*。?$/).allTextContents();
  expect(read.length).toBeGreaterThanOrEqual(40);
  expect(read.slice(0, -1)).toEqual(text.split('\n\n').slice(0, read.length - 1));
});

test('two people write to each other', async ({ openAs, site, personNamed }) => {
  const talk = site.talks.between(personNamed('lin'), personNamed('chen'));
  const [lin, other] = await Promise.all([openAs('lin', `/chat/${talk.id}`), openAs('chen', `/chat/${talk.id}`)]);
  await expect(shown(lin, '在线')).toBeVisible();
  await say(lin, '会议改到三点了');
  await expect(shown(other, '会议改到三点了')).toBeInViewport();
  await say(other, '好，我通知大家');
  await expect(shown(lin, '好，我通知大家')).toBeInViewport();
});

test('a menu that a finger opens by staying on a message is still there when the finger is lifted', async ({
  openAs,
}) => {
  const page = await openAs('lin');
  await button(page, /^陈志远/).click();
  const { x, y } = (await text(page, /^接口文档放到知识库了/).boundingBox())!;
  const touch = await fingersOn(page);
  await touch('touchStart', { x: x + 20, y: y + 10 });
  await button(page, '引用').waitFor();
  // By then it has slid up, with its way out where the finger is.
  await page.waitForTimeout(500);
  await touch('touchEnd');
  await page.waitForTimeout(500);
  await button(page, '引用').click();
  await expect(button(page, '取消引用')).toBeVisible();
});

test('what is written to a colleague without a line comes back at once', async ({ openAs, site, personNamed }) => {
  const talk = site.talks.between(personNamed('lin'), personNamed('chen'));
  const page = await openAs('lin', `/chat/${talk.id}`);
  await expect(field(page)).toBeEditable();
  await page.context().setOffline(true);
  await say(page, '断网时写的');
  await expect(field(page)).toHaveValue('断网时写的');
});

test('an assistant that answers one member of a group holds up nobody else', async ({ openAs, site, personNamed }) => {
  const [me, other] = [personNamed('lin'), personNamed('chen')];
  const talk = site.talks.open({ type: 'group', title: '发布会' }, [me.id, other.id]);
  const generation = { status: 'streaming', runId: null, startedAt: new Date().toISOString() } as const;
  const assistant = { senderType: 'assistant', senderId: other.assistantId } as const;
  site.talks.append(talk, { ...assistant, content: { text: '我先查一下' }, generation });
  const [lin, chen] = [await openAs('lin', `/chat/${talk.id}`), await openAs('chen', `/chat/${talk.id}`)];
  await say(lin, '不着急');
  await say(chen, '好的');
  await expect(shown(lin, '好的')).toBeInViewport();
  await expect(lin.getByRole('button', { name: '停止生成' })).toHaveCount(0);
  await chen.getByRole('button', { name: '停止生成' }).click();
  await expect(shown(lin, '已停止生成')).toBeVisible();
  await expect(shown(lin, '我先查一下')).toBeVisible();
});

test('a chat that is left open overnight tells the day anew', async ({ openAs, site, personNamed }) => {
  const [me, other] = [personNamed('lin'), personNamed('wei')];
  const talk = site.talks.open({ type: 'direct' }, [me.id, other.id]);
  site.talks.append(talk, { senderType: 'user', senderId: other.id, content: { text: '晚安' } });
  const page = await openAs('lin', '/chats');
  await page.clock.install();
  await page.goto(`/chat/${talk.id}`);
  await expect(shown(page, /^今天 /)).toBeVisible();
  await page.clock.fastForward('24:00:00');
  await expect(shown(page, /^昨天 /)).toBeVisible();
});

test('what is written while a chat loads shows at once', async ({ openAs, site, personNamed }) => {
  const talk = site.talks.between(personNamed('lin'), personNamed('chen'));
  let release = () => {};
  const released = new Promise<void>((done) => {
    release = done;
  });
  const page = await openAs('lin', '/chats');
  await page.route(/\/messages$/, async (route) => {
    if (route.request().method() === 'GET') await released;
    await route.continue();
  });
  await page.goto(`/chat/${talk.id}`);
  await say(page, '先说一句');
  await expect(shown(page, '先说一句')).toBeInViewport();
  release();
  await expect(shown(page, '先说一句')).toHaveCount(1);
});

test.describe('in a conversation of years', () => {
  let talk: Talk;
  const message = (page: Page, number: number) => shown(page, new RegExp(`^${number}：`));

  test.beforeEach(({ site, personNamed }) => {
    talk = sampleLongTalk(site.talks, [personNamed('lin'), personNamed('chen')], 1000);
  });

  test('begins at the first unread message, also when it was open before', async ({ openAs, site, personNamed }) => {
    const page = await openAs('lin', '/chats');
    const row = page.getByText(/^(1000|1070)：/).first();
    await row.click();
    await expect(message(page, 1000)).toBeInViewport();
    await page.goBack();
    const senderId = personNamed('chen').id;
    for (let number = 1001; number <= 1070; number++) {
      // The first one is longer than the screen.
      const text = `${number}：还没有读过${number === 1001 ? '\n还有'.repeat(80) : ''}`;
      site.talks.append(talk, { senderType: 'user', senderId, content: { text } });
    }
    await expect(message(page, 1070)).toBeVisible();
    await row.click();
    // Only once they are measured it is certain where they stay.
    await page.waitForTimeout(1000);
    await expect(shown(page, '以下为新消息')).toBeInViewport();
    await expect(message(page, 1001)).toBeInViewport();
    await field(page).focus();
    await page.getByRole('button', { name: '回到最新' }).click();
    await expect(message(page, 1070)).toBeInViewport();
  });

  test('whoever comes by a notification is shown the way up to what they would miss', async ({
    openAs,
    site,
    personNamed,
  }) => {
    const page = await openAs('lin', '/schedule');
    await expect(text(page, '发布会彩排')).toBeVisible();
    const [me, { id: senderId }] = [personNamed('lin'), personNamed('chen')];
    const unread = () => site.talks.unreadCount(talk, me.id);
    for (let number = 1001; number <= 1025; number++) {
      site.talks.append(talk, { senderType: 'user', senderId, content: { text: `${number}：新的` } });
    }
    const href = `/chat?c=${talk.id}&m=${talk.messages.at(-1)!.id}`;
    await sendSignal(page, 'notificationTap', { id: href, date: 1, title: '', body: '', sources: [{ href }] });
    await expect(message(page, 1025)).toBeInViewport({ ratio: 1 });
    await button(page, '25 条新消息').click();
    await expect(shown(page, '以下为新消息')).toBeInViewport();
    await expect(message(page, 1001)).toBeInViewport();
    await expect(button(page, '25 条新消息')).toHaveCount(0);
    await expect.poll(unread).toBeLessThan(25);
    expect(unread()).toBeGreaterThan(10);
    await button(page, '回到最新').click();
    await expect.poll(unread).toBe(0);
  });

  test('keeps still while one reads, whatever comes above and below', async ({ openAs, site, personNamed }) => {
    const page = await openAs('lin', `/chat/${talk.id}`);
    await expect(message(page, 1000)).toBeInViewport();
    await page.mouse.move(195, 400);
    let release = () => {};
    const released = new Promise<void>((done) => {
      release = done;
    });
    await page.route(/beforeSeq=/, (route) => released.then(() => route.continue()), { times: 1 });
    const loadsEarlier = async () => {
      await page.mouse.wheel(0, -1500);
      return shown(page, '加载中…').isVisible();
    };
    await expect.poll(loadsEarlier).toBe(true);
    const place = async () => (await message(page, 952).boundingBox())!.y;
    const before = await place();

    release();
    await expect(message(page, 950)).toBeAttached();
    expect(Math.abs((await place()) - before)).toBeLessThan(3);
    const senderId = personNamed('chen').id;
    site.talks.append(talk, { senderType: 'user', senderId, content: { text: '打扰一下' } });
    await expect(page.getByRole('button', { name: '1 条新消息' })).toBeVisible();
    expect(Math.abs((await place()) - before)).toBeLessThan(3);
  });

  test('finds the place again after the history, with the way to what came meanwhile', async ({
    openAs,
    site,
    personNamed,
  }) => {
    const page = await openAs('lin', `/chat/${talk.id}`);
    await expect(message(page, 1000)).toBeInViewport();
    await page.mouse.move(195, 400);
    await page.mouse.wheel(0, -2500);
    const latest = page.getByRole('button', { name: /^(回到最新|\d+ 条新消息)$/ });
    await expect(latest).toBeVisible();
    const place = async () => (await message(page, 980).boundingBox())?.y;
    const before = await place();

    await page.getByRole('button', { name: '历史记录' }).click();
    await expect(message(page, 980)).toBeHidden();
    const senderId = personNamed('chen').id;
    // What is covered draws nothing, but fetches the chats anew when it hears of a message.
    const heard = page.waitForResponse((answer) => answer.url().endsWith('/conversations'));
    for (const text of ['1001：在吗', '1002：有空看一下']) {
      site.talks.append(talk, { senderType: 'user', senderId, content: { text } });
    }
    await heard;
    await page.goBack();
    await expect(latest).toHaveAccessibleName('2 条新消息');
    expect(await place()).toBe(before);
    await latest.click();
    await expect(message(page, 1002)).toBeInViewport();
    await expect(latest).toBeHidden();
  });

  test('the way to the new messages ends at the newest one, however low they are', async ({
    openAs,
    site,
    personNamed,
  }) => {
    const page = await openAs('lin', `/chat/${talk.id}`);
    await expect(message(page, 1000)).toBeInViewport();
    await page.mouse.move(195, 400);
    await page.mouse.wheel(0, -700);
    await expect(message(page, 1000)).not.toBeInViewport();
    const senderId = personNamed('chen').id;
    for (const text of ['好', '好的', '好了']) {
      site.talks.append(talk, { senderType: 'user', senderId, content: { text } });
    }
    await page.getByRole('button', { name: '3 条新消息' }).click();
    await expect(page.getByText('好了', { exact: true }).locator('visible=true')).toBeInViewport({ ratio: 1 });
  });

  test('a keyboard that comes up covers nothing of what one reads', async ({ openAs }) => {
    const page = await openAs('lin', `/chat/${talk.id}`);
    await expect(message(page, 1000)).toBeInViewport();
    await page.mouse.move(195, 400);
    await page.mouse.wheel(0, -900);
    await expect(message(page, 1000)).not.toBeInViewport();
    const aboveField = async () => (await field(page).boundingBox())!.y - (await message(page, 990).boundingBox())!.y;
    const before = await aboveField();
    for (const height of [544, 844]) {
      await page.setViewportSize({ width: 390, height });
      await expect.poll(async () => Math.abs((await aboveField()) - before)).toBeLessThan(3);
    }
  });

  for (const [how, goOn] of [
    ['scrolling', (page: Page) => page.mouse.wheel(0, -300)],
    ['writing', (page: Page) => field(page).pressSequentially('算了')],
  ] as const)
    test(`an old message takes nobody along who goes on ${how} before it has come`, async ({
      openAs,
      site,
      personNamed,
    }) => {
      const quote = { kind: 'message', refId: talk.messages[99]!.id, title: '陈志远' };
      const answer = {
        senderType: 'user',
        senderId: personNamed('chen').id,
        content: { text: '看这条', quote },
      } as const;
      site.talks.read(talk, personNamed('lin').id, site.talks.append(talk, answer).seq);
      const page = await openAs('lin', `/chat/${talk.id}`);
      const quoted = button(page, /^引用 陈志远/);
      await expect(quoted).toBeInViewport();
      site.controls.answerNext({ path: `/conversations/${talk.id}/messages`, delayMs: 1500 });
      const answered = page.waitForResponse(/around=/);
      await quoted.click();
      await page.waitForTimeout(300);
      await goOn(page);
      await answered;
      await page.waitForTimeout(500);
      await expect(message(page, 998)).toBeInViewport();
    });

  test('goes to an old message that is quoted, and comes back', async ({ openAs, site, personNamed }) => {
    const { id: refId, content } = talk.messages[99]!;
    const quote = { kind: 'message', refId, title: '陈志远', excerpt: content.text };
    const text = '1001：说的是这一条';
    const answer = { senderType: 'user', senderId: personNamed('chen').id, content: { text, quote } } as const;
    site.talks.read(talk, personNamed('lin').id, site.talks.append(talk, answer).seq);
    const page = await openAs('lin', `/chat/${talk.id}`);
    await page.getByRole('button', { name: '引用 陈志远' }).click();
    await expect(message(page, 100)).toBeInViewport();
    await expect(message(page, 101)).toBeInViewport();
    const senderId = personNamed('chen').id;
    site.talks.append(talk, { senderType: 'user', senderId, content: { text: '1002：找到了吗' } });
    await expect(page.getByRole('log').locator('div')).toHaveText('1 条新消息');

    await say(page, '找到了');
    await expect(shown(page, /^找到了$/)).toBeInViewport();
    await expect(message(page, 1001)).toBeInViewport();
  });
});

test('a conversation that outgrows the screen keeps its newest message in full view', async ({
  openAs,
  site,
  personNamed,
}) => {
  const gao = site.enterprise.named('gao');
  const talk = site.talks.between(personNamed('lin'), gao);
  const page = await openAs('lin', `/chat/${talk.id}`);
  await expect(shown(page, '回归测试全部通过')).toBeVisible();
  for (let number = 1; number <= 9; number++) {
    if (number % 2) await say(page, `第 ${number} 句`);
    else site.talks.append(talk, { senderType: 'user', senderId: gao.id, content: { text: `第 ${number} 句` } });
    await expect(shown(page, `第 ${number} 句`)).toBeInViewport({ ratio: 1 });
  }
  await expect(shown(page, '未读')).toBeInViewport({ ratio: 1 });
});

test('a picture that takes its shape late leaves the newest message in view', async ({ openAs, site }) => {
  const talk = site.talks.called('新品发布会');
  const page = await openAs('lin');
  // A device that knows its conversations opens where the unread messages begin.
  await page.waitForFunction(() => localStorage.getItem('vl.query-cache:hk')?.includes('新品发布会'));
  await page.route(/\/image\b/, async (route) => {
    await page.waitForTimeout(200);
    await route.continue();
  });
  await page.goto(`/chat/${talk.id}`);
  const picture = page.getByRole('button', { name: '预览 主视觉终稿.jpg' });
  await expect.poll(async () => (await picture.boundingBox())?.height).toBeGreaterThan(180);
  await expect(shown(page, '随时可以彩排')).toBeInViewport({ ratio: 1 });
});

test('what is written on while a work conversation is being made is there, too, and so is the field', async ({
  openAs,
  site,
}) => {
  const page = await openAs('lin', '/chat/new-work');
  site.controls.answerNext({ path: '/conversations/work', delayMs: 2000 });
  await say(page, '整理本周的客户反馈');
  await expect(shown(page, '整理本周的客户反馈')).toBeInViewport();
  const words = '按产品线分开，场地另计，按一百二十人算，周五之前要';
  await field(page).pressSequentially(words.slice(0, 3));
  await expect(page).toHaveURL(/new-work/);
  // As fast as people write, and on while the conversation comes.
  await field(page).pressSequentially(words.slice(3), { delay: 150 });
  await expect(page).not.toHaveURL(/new-work/);
  await expect(shown(page, '整理本周的客户反馈')).toBeInViewport();
  await expect(field(page)).toHaveValue(words);
  await expect(field(page)).toBeFocused();
  await page.goto('/chat/new-work');
  await expect(field(page)).toHaveValue('');
});

test('begins a work conversation with its first message', async ({ openAs, site }) => {
  site.of(Assistant).paceMs = 2;
  const page = await openAs('lin', '/chat/new-work');
  await expect(shown(page, '想让 AI 员工完成什么？')).toBeVisible();
  // The conversation is made, but its first message can't be sent: it waits there.
  await page.route(/\/messages$/, (route) =>
    route.request().method() === 'POST' ? route.fulfill({ status: 503 }) : route.continue(),
  );
  await say(page, '整理本周的客户反馈');
  await expect(page).not.toHaveURL(/new-work/);
  await expect(field(page)).toHaveValue('整理本周的客户反馈');
  await page.unroute(/\/messages$/);
  await page.getByRole('button', { name: '发送' }).click();
  await expect(shown(page, '整理本周的客户反馈')).toBeInViewport();

  await page.getByRole('button', { name: '关联任务' }).click();
  await page.getByRole('textbox', { name: '搜索任务' }).fill('季度');
  await page.getByRole('radio', { name: '准备季度产品评审' }).click();
  await page.getByRole('button', { name: '确认' }).click();
  await expect(page.getByRole('button', { name: '关联任务：准备季度产品评审' })).toBeVisible();
});

test('work that ends above what one reads is new until it is seen, also after one has left', async ({
  openAs,
  site,
  personNamed,
}) => {
  const { talks } = site;
  const talk = talks.called('新品发布会');
  const [lin, chen] = [personNamed('lin'), personNamed('chen')];
  const generation = { status: 'streaming', runId: null, startedAt: new Date().toISOString() } as const;
  const writer = { senderType: 'assistant', senderId: lin.assistantId } as const;
  const page = await openAs('lin', `/chat/${talk.id}`);
  await expect(shown(page, '以下为新消息')).toBeVisible();
  const reply = talks.append(talk, { ...writer, content: { text: '正在对比' }, generation });
  const goOn = (from: number) => {
    for (let line = from; line < from + 20; line++)
      talks.append(talk, { senderType: 'user', senderId: chen.id, content: { text: `第 ${line} 句` } });
  };
  goOn(1);
  await expect(shown(page, '第 20 句')).toBeInViewport();
  const result = button(page, '查看结果');
  await expect(result).toBeHidden();
  talks.patch(talk, reply.id, {
    content: { text: '我们的便宜 15%' },
    generation: { ...generation, status: 'complete' },
  });
  await expect(result).toBeVisible();

  await page.goto('/chats');
  const row = page.getByRole('button', { name: /^新品发布会, 有未读消息/ });
  await row.click();
  await result.click();
  await expect(shown(page, '我们的便宜 15%')).toBeInViewport();
  await expect(result).toBeHidden();
  await button(page, '返回').click();
  await expect(page.getByRole('button', { name: /^新品发布会/ })).toBeVisible();
  await expect(row).toBeHidden();
});
