import { button, expect, test } from './fixtures';

test.use({ hasTouch: false });

test('whoever has only a keyboard ticks, chooses, sends and opens menus, also while composing Chinese', async ({
  openAs,
}) => {
  const page = await openAs('lin', '/chat/new-group');
  const { keyboard } = page;
  const somebody = page.getByRole('checkbox').first();
  await somebody.focus();
  await keyboard.press('Space');
  await expect(somebody).toBeChecked();
  await keyboard.press('Space');
  await expect(somebody).not.toBeChecked();

  await page.goto('/schedule');
  const month = page.getByRole('tab', { name: '月', exact: true });
  await month.focus();
  await keyboard.press('Space');
  await expect(month).toHaveAttribute('aria-selected', 'true');

  await page.goto('/chats');
  await button(page, /^陈志远, /).focus();
  await keyboard.press('ContextMenu');
  const menu = page.getByRole('dialog');
  await expect(menu.getByRole('button', { name: '归档' })).toBeVisible();
  await keyboard.press('Escape');
  await expect(menu).toBeHidden();

  await button(page, /^陈志远, /).focus();
  await keyboard.press('Enter');
  const field = page.getByRole('textbox');
  await field.fill('收到，');
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Input.imeSetComposition', { text: 'xiexie', selectionStart: 6, selectionEnd: 6 });
  await devtools.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', windowsVirtualKeyCode: 229, key: 'Enter' });
  await devtools.send('Input.insertText', { text: '谢谢' });
  await keyboard.press('Shift+Enter');
  await expect(field).toHaveValue('收到，谢谢\n');
  await keyboard.press('Enter');
  await expect(field).toHaveValue('');
  await expect(page.getByText('收到，谢谢').locator('visible=true')).toBeVisible();
});
