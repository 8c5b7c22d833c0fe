import type { Page } from '@playwright/test';
import { button, expect, test } from './fixtures';

const field = (page: Page) => page.getByRole('textbox', { name: '@群成员或自己的助理，输入群聊消息' });
const row = (page: Page, title: string) => page.getByText(title, { exact: true });

async function choose(page: Page, source: string, ...names: string[]) {
  await button(page, '添加文件').click();
  const chooser = page.waitForEvent('filechooser');
  await button(page, source).click();
  const buffer = Buffer.alloc(400_000, 'x');
  await (await chooser).setFiles(names.map((name) => ({ name, mimeType: 'text/plain', buffer })));
}

test('a message with a mention, a quote and a file fails, comes back whole, and is sent', async ({
  openAs,
  site,
  personNamed,
}) => {
  const page = await openAs('lin', '/chats');
  await row(page, '新品发布会').click();
  // Holding a message works beside a field that somebody has just written in, too.
  await field(page).focus();
  // The press waits until the list, which opens at the first unread message, stands still.
  await page.getByText('演示环境准备好了，随时可以彩排。').last().click({ delay: 600 });
  await row(page, '引用').click();
  await expect(page.getByTestId('sheet-backdrop')).toBeHidden();
  // Everybody who can be mentioned doesn't push the field off a low screen.
  const size = page.viewportSize()!;
  await page.setViewportSize({ ...size, height: 360 });
  await field(page).pressSequentially('请@');
  await expect(button(page, '发送')).toBeInViewport({ ratio: 1 });
  await page.setViewportSize(size);
  await field(page).pressSequentially('陈');
  await button(page, '陈志远').click();
  await expect(field(page)).toBeFocused();
  await page.keyboard.type('今天看一下');
  await expect(field(page)).toHaveValue('请@陈志远 今天看一下');

  const slow = await page.context().newCDPSession(page);
  const connection = { offline: false, latency: 0, downloadThroughput: -1 };
  await slow.send('Network.emulateNetworkConditions', { ...connection, uploadThroughput: 200_000 });
  await choose(page, '手机文件', '彩排清单.txt');
  await expect(page.getByText(/^上传中 [1-9]\d?%$/)).toBeVisible();
  await expect(button(page, '发送')).toBeDisabled();
  await slow.send('Network.emulateNetworkConditions', { ...connection, uploadThroughput: -1 });
  await expect(page.getByText('文本文件')).toBeVisible();

  const talk = site.talks.called('新品发布会');
  const refusal = {
    path: `/conversations/${talk.id}/messages`,
    method: 'POST',
    status: 500,
    message: '服务暂时不可用',
  };
  site.controls.answerNext(refusal);
  await button(page, '发送').click();
  await expect(page.getByText('服务暂时不可用')).toBeVisible();
  await expect(field(page)).toHaveValue('请@陈志远 今天看一下');
  await expect(button(page, '取消引用')).toBeVisible();

  await button(page, '发送').click();
  await expect(field(page)).toHaveValue('');
  await expect
    .poll(() => talk.messages.at(-1)?.content)
    .toMatchObject({
      text: '请@陈志远 今天看一下',
      mentions: [{ type: 'member', employeeId: personNamed('chen').id }],
      attachments: [{ name: '彩排清单.txt', size: 400_000 }],
      quote: { excerpt: '演示环境准备好了，随时可以彩排。' },
    });
  await expect(page.getByText('彩排清单.txt')).toBeVisible();
});

test('a draft survives leaving the chat, and its failed upload goes up again', async ({ openAs, site }) => {
  const page = await openAs('lin', '/chats');
  await row(page, '新品发布会').click();
  await field(page).fill('写到一半');
  site.controls.answerNext({ path: '/files/uploads', status: 500, message: '存储繁忙' });
  await choose(page, '手机文件', '场地图.txt');
  await expect(page.getByText('存储繁忙')).toBeVisible();
  await page.goBack();
  await row(page, '官网改版').click();
  await expect(field(page)).toHaveValue('');
  await page.goBack();
  await row(page, '新品发布会').click();
  await expect(field(page)).toHaveValue('写到一半');
  await button(page, /上传失败，点击重试$/).click();
  await expect(page.getByText('文本文件')).toBeVisible();
  await expect(button(page, '发送')).toBeEnabled();
});

test('files of the library go along without a text, and stickers by themselves', async ({ openAs }) => {
  const page = await openAs('lin', '/chats');
  await row(page, '新品发布会').click();
  await button(page, '添加文件').click();
  await button(page, '从文件库选择').click();
  await expect(page.getByRole('checkbox', { name: /^周报汇总/ })).toBeVisible();
  await page.getByText('邮箱附件', { exact: true }).click();
  await expect(page.getByRole('checkbox')).toHaveText([/三季度预算/, /供应商合同/]);
  await page.getByText('全部文件', { exact: true }).click();
  await page.getByRole('textbox', { name: '搜索文件名...' }).fill('访谈');
  await expect(page.getByRole('checkbox')).toHaveCount(1);
  await page.getByRole('checkbox', { name: '客户访谈纪要.docx' }).click();
  await button(page, '完成（1）').click();
  await button(page, '发送').click();
  await expect(button(page, '移除 客户访谈纪要.docx')).toBeHidden();
  await expect(page.getByText('客户访谈纪要.docx')).toBeVisible();

  await button(page, '表情包').click();
  await button(page, '收到！').click();
  await expect(page.getByRole('img', { name: '收到！' })).toHaveCount(2);
});

test('a clumsy sentence is polished in its place, and there again with one press', async ({ openAs }) => {
  const page = await openAs('lin', '/chats');
  await row(page, '新品发布会').click();
  await field(page).fill('那个，新版流程图你看看行不行吧');
  await button(page, '优化表达').click();
  await expect(field(page)).toHaveValue('新版流程图请确认是否可行。');
  await button(page, /^换回之前的文字/).click();
  await expect(field(page)).toHaveValue('那个，新版流程图你看看行不行吧');

  // As low as the keyboard leaves a small phone.
  await page.setViewportSize({ width: 360, height: 270 });
  await field(page).fill('一行\n'.repeat(6));
  await expect(button(page, /^换回之前的文字/)).toBeAttached();
  await expect(button(page, '发送')).toBeInViewport({ ratio: 1 });
});
