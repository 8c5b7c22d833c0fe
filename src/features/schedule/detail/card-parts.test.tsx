import type { BusinessCardDto } from '@/contracts/cards';
import { setLocale } from '@/i18n/locale';
import { cardParts } from './card-parts';

afterEach(() => setLocale('zh-Hans'));

test('the time of an item is written in the language and on the clock of whoever reads it', async () => {
  await setLocale('en');
  const fields = [
    { label: '时间', value: '2026-06-03 14:00 - 15:00' },
    { label: '地点', value: '二楼' },
  ];
  const { time, facts } = cardParts({ title: '对稿', statusLabel: '已创建', fields } as BusinessCardDto);
  expect(time).toMatch(/^Jun 3(, 2026)?, 02:00 - 03:00$/);
  expect(facts).toMatchObject([{ label: 'Location', value: '二楼' }]);
});
