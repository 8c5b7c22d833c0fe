import { expect, test } from './fixtures';

test('the newest message stays in view, however many are sent', async ({ openAs, site, personNamed }) => {
  const talk = site.talks.between(personNamed('lin'), personNamed('chen'));
  const page = await openAs('lin', `/chat/${talk.id}`);
  for (let number = 1; number <= 12; number++) {
    await page.getByRole('textbox').fill(`第 ${number} 条`);
    await page.getByRole('button', { name: '发送' }).click();
    await expect(page.getByText(`第 ${number} 条`, { exact: true }).locator('visible=true')).toBeInViewport({
      ratio: 1,
    });
  }
});
