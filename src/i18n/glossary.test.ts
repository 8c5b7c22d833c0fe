import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { loadCatalogues } from './catalogues';

/** The Chinese words that have English ones to keep away from. */
const avoided = readFileSync(join(__dirname, 'glossary.md'), 'utf8')
  .split('\n')
  .filter((line) => /^\| [\u4e00-\u9fff]/.test(line))
  .flatMap((line) => {
    const [, chinese = '', , never = ''] = line.split('|').map((cell) => cell.trim());
    return never ? [{ chinese, never: new RegExp(`(?<![\\w-])(${never.split(', ').join('|')})`, 'i') }] : [];
  });

test('the English texts are written as the glossary says', () => {
  const { server, interface: ours } = loadCatalogues.en();
  const wrong = [...server, ...ours].filter(([key, value]) =>
    avoided.some(({ chinese, never }) => key.includes(chinese) && never.test(value)),
  );
  const curly = [...server, ...ours].filter(([, value]) => value.includes('’'));
  expect(avoided.length).toBeGreaterThan(0);
  expect([...wrong, ...curly]).toEqual([]);
});
