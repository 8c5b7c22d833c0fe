import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { loadCatalogues } from './catalogues';

/**
 * Every literal, so that none is taken for the space between two others. The first group tells that it goes straight to
 * `t`; the meaning of a sticker is told to the assistant's model only.
 */
const LITERAL = /(\bt\(\s*|\bmeaning: )?(['"])((?:\\.|(?!\2)[^\\\n])*)\2/g;
const COMMENT_LINE = /^\s*(\/\/|\/?\*).*$/gm;

const chineseLiterals = (source: string) =>
  [...source.replace(COMMENT_LINE, '').matchAll(LITERAL)]
    .map(([, before = '', , text = '']) => ({ before, text }))
    .filter(({ before, text }) => /[\u4e00-\u9fff]/.test(text) && !before.startsWith('meaning'));

/** Pieces of other texts, never shown by themselves. */
const NEVER_SHOWN = new Set([
  '的助理',
  '[文件] ',
  '[表情] ',
  '来自「我的助理」的委派：',
  '这个流程',
  '这个流程读到的',
  '录音已在',
  '一二三四五六日',
]);

/**
 * The sentences of `src/contracts` are filled as the site fills them, and translated as texts of the site. So a
 * catalogue need not hold them as they stand, but a text that they can become.
 */
function becomesOneOf(text: string, keys: readonly string[]): boolean {
  const pieces = text.split(/\{\w+\}/).map((piece) => piece.replace(/[.*+?^${}()|[\]\\]/g, '\\$&'));
  const form = new RegExp(`^${pieces.join('.*')}$`);
  return keys.some((key) => form.test(key));
}

test.each(['zh-Hant', 'en'] as const)('every text that the screens show stands in %s', (locale) => {
  const { interface: ours, server } = loadCatalogues[locale]();
  const keys = [...server.keys(), ...ours.keys()];
  const source = join(__dirname, '..');
  const missing = readdirSync(source, { recursive: true })
    .map(String)
    .filter((file) => /(?<!\.(test|fixture))\.tsx?$/.test(file) && !/^i18n\b/.test(file))
    .flatMap((file) => {
      const isKnown = (text: string, toT: boolean) =>
        ours.has(text) ||
        // A text of a table reaches `t` or `tText` by a way that isn't seen here.
        (!toT && server.has(text)) ||
        (file.startsWith('contracts') && becomesOneOf(text, keys)) ||
        NEVER_SHOWN.has(text);
      return chineseLiterals(readFileSync(join(source, file), 'utf8'))
        .filter(({ before, text }) => !isKnown(text, before !== ''))
        .map(({ text }) => `src/${file}: ${text}`);
    });
  if (missing.length === 0) return;
  const advice =
    `These texts are missing in ${locale}. Add each to its feature's file in src/i18n/features/zh-Hant and …/en or, ` +
    'if it is only looked for and never shown, to NEVER_SHOWN in src/i18n/texts.test.ts:';
  throw new Error([advice, ...missing].join('\n'));
});
