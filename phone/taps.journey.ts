import { expect } from '@playwright/test';
import { test } from './fixtures';

test('whoever taps twice to delete a memory keeps the next one', async ({ startAs, site }) => {
  const phone = startAs('lin');
  for (const name of ['我的', '记忆与隐私']) await phone.person.press(name);
  await phone.person.pressTwice('删除');
  await phone.rests();
  expect(site.controls.requests.filter(({ method }) => method === 'DELETE')).toHaveLength(1);
});
