import type { Page } from '@playwright/test';
import { sampleLongTalk } from '../local-site/sample-data';
import type { Talk } from '../local-site/talks';
import { expect, test } from './fixtures';

const field = (page: Page) => page.getByRole('textbox');

async function say(page: Page, text: string) {
  await field(page).fill(text);
  await page.getByRole('button', { name: '发送' }).click();
}

test('talks with the assistant, stops a reply and asks for another', async ({ openAs, site, personNamed }) => {
  const talk = site.talks.of(personNamed('lin').id).find(({ type }) => type === 'assistant')!;
  const page = await openAs('lin', `/chat/${talk.id}`);
  await say(page, '项目进展如何？');
  await expect(field(page)).toHaveValue('');
  await expect(page.getByText('项目进展如何？')).toBeInViewport();
  await expect(page.getByText('整体进度正常')).toBeVisible();

  await page.getByRole('button', { name: '停止生成' }).click();
  await expect(page.getByText('已停止生成')).toBeInViewport();
  site.assistant.paceMs = 2;
  await page.getByRole('button', { name: '重试' }).click();
  await expect(page.getByText('要我把第三步直接约成会议吗？')).toBeInViewport();
  await expect(page.getByText('企业知识（2）')).toBeVisible();
});

test('two people write to each other', async ({ openAs, site, personNamed }) => {
  const chen = personNamed('chen').id;
  const talk = site.talks.of(personNamed('lin').id).find(({ type, seats }) => type === 'direct' && seats.has(chen))!;
  const [lin, other] = await Promise.all([openAs('lin', `/chat/${talk.id}`), openAs('chen', `/chat/${talk.id}`)]);
  await expect(lin.getByText('在线')).toBeVisible();
  await say(lin, '会议改到三点了');
  await expect(other.getByText('会议改到三点了')).toBeInViewport();
  await say(other, '好，我通知大家');
  await expect(lin.getByText('好，我通知大家')).toBeInViewport();
});

test.describe('in a conversation of years', () => {
  let talk: Talk;
  const message = (page: Page, number: number) => page.getByText(new RegExp(`^${number}：`)).locator('visible=true');

  test.beforeEach(({ site, personNamed }) => {
    talk = sampleLongTalk(site.talks, [personNamed('lin'), personNamed('chen')], 1000);
  });

  test('begins at the first unread message', async ({ openAs, site, personNamed }) => {
    const senderId = personNamed('chen').id;
    for (let number = 1001; number <= 1070; number++) {
      site.talks.append(talk, { senderType: 'user', senderId, content: { text: `${number}：还没有读过` } });
    }
    const page = await openAs('lin', `/chat/${talk.id}`);
    await expect(page.getByText('以下为新消息')).toBeInViewport();
    await expect(message(page, 1001)).toBeInViewport();
    await page.getByRole('button', { name: '回到最新' }).click();
    await expect(message(page, 1070)).toBeInViewport();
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

    await say(page, '找到了');
    await expect(page.getByText('找到了').locator('visible=true')).toBeInViewport();
    await expect(message(page, 1001)).toBeInViewport();
  });
});

test('begins a work conversation with its first message', async ({ openAs, site }) => {
  site.assistant.paceMs = 2;
  const page = await openAs('lin', '/chat/new-work');
  await expect(page.getByText('想让 AI 员工完成什么？')).toBeVisible();
  await say(page, '整理本周的客户反馈');
  await expect(page.getByText('整理本周的客户反馈').locator('visible=true')).toBeInViewport();
  await expect(page).not.toHaveURL(/new-work/);

  await page.getByRole('button', { name: '关联任务' }).click();
  await page.getByRole('radio', { name: '准备季度产品评审' }).click();
  await page.getByRole('button', { name: '确认' }).click();
  await expect(page.getByRole('button', { name: '关联任务：准备季度产品评审' })).toBeVisible();
});
