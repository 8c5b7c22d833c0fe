import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { loadCatalogues } from './catalogues';

/** A literal that holds Chinese; the first group tells that it goes straight to `t`. */
const CHINESE_LITERAL = /(\bt\(\s*)?(['"])((?:(?!\2)[^\\\n])*[\u4e00-\u9fff](?:(?!\2)[^\\\n])*)\2/g;

/** Pieces that the code looks for in other texts and never shows. */
const NEVER_SHOWN = new Set(['的助理', '[文件] ', '来自「我的助理」的委派：']);

test.each(['zh-Hant', 'en'] as const)('every text that the screens show stands in %s', (locale) => {
  const { interface: ours, server } = loadCatalogues[locale]();
  const source = join(__dirname, '..');
  const missing = readdirSync(source, { recursive: true })
    .map(String)
    .filter((file) => /(?<!\.(test|fixture))\.tsx?$/.test(file) && !/^(contracts|i18n)\b/.test(file))
    .flatMap((file) =>
      [...readFileSync(join(source, file), 'utf8').matchAll(CHINESE_LITERAL)]
        // A text of a table reaches `t` or `tText` by a way that isn't seen here.
        .filter(([, toT, , text]) => !ours.has(text!) && (toT || !server.has(text!)) && !NEVER_SHOWN.has(text!))
        .map(([, , , text]) => `src/${file}: ${text}`),
    );
  if (missing.length === 0) return;
  const advice =
    `These texts are missing in ${locale}. Add each to its feature's file in src/i18n/features/zh-Hant and …/en or, ` +
    'if it is only looked for and never shown, to NEVER_SHOWN in src/i18n/texts.test.ts:';
  throw new Error([advice, ...missing].join('\n'));
});
