import {
  assistantStickerCatalog,
  extractStickerToken,
  findSticker,
  hideStickerTokens,
  STICKER_PACKS,
  stickerFallbackText,
  stickerFromFallbackText,
} from './stickers';

const sticker = (id: string) => ({ pack: 'axiu', id });

test.each([
  ['[表情:hi]', '', sticker('hi')],
  ['［表情：hi］', '', sticker('hi')],
  ['［ 表情 : HI]', '', sticker('hi')],
  ['[表情:axiu/hi/extra]', '', sticker('hi')],
  ['[表情:AXIU/hi]', '', null],
  ['[表情:nope] ok [表情:wow]', 'ok', sticker('wow')],
  ['好的 [表情:hi] \n\n\n\n下一步', '好的\n\n下一步', sticker('hi')],
  [` [表情:${'x'.repeat(82)}] `, ` [表情:${'x'.repeat(82)}] `, null],
  [' 没有表情 ', ' 没有表情 ', null],
])('the reply "%s" reads "%s" and carries %j', (reply, text, carried) => {
  expect(extractStickerToken(reply)).toEqual({ text, sticker: carried });
});

test('a token never shows while the reply streams', () => {
  const token = '［ 表情 ： got-it ］';
  for (let written = 1; written <= token.length; written++)
    expect(hideStickerTokens(`好的${token.slice(0, written)}`)).toBe('好的');
  expect(hideStickerTokens(`好的${token} 下一步`)).toBe('好的 下一步');
  expect(hideStickerTokens('见 [附件')).toBe('见 [附件');
});

test('every sticker is found again by its fallback text', () => {
  for (const pack of STICKER_PACKS)
    for (const each of pack.stickers)
      expect(stickerFromFallbackText(stickerFallbackText(each))).toEqual({ pack, sticker: each });
  expect(stickerFromFallbackText('[表情]哇！')).toBeNull();
  expect(findSticker({ pack: 'axiu' })).toBeNull();
});

test('the catalogue tells what each sticker stands for', () => {
  const entries = assistantStickerCatalog().split('；');
  expect(entries).toHaveLength(10);
  expect(entries[0]).toBe('hi「嗨」你好、早上好、好久不见');
});
