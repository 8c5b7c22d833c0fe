import { MemoryItemInput, MemoryItemPatch, resolveMemoryPrefs } from './memory';

test.each([
  [undefined, { remember: true, use: true }],
  [null, { remember: true, use: true }],
  [{ remember: false }, { remember: false, use: true }],
  [
    { remember: 'false', use: 0, other: 1 },
    { remember: true, use: true },
  ],
])('switches stored as %j are read whole', (stored, prefs) => {
  expect(resolveMemoryPrefs(stored)).toEqual(prefs);
});

test.each([
  [MemoryItemInput, { section: 'work', content: ' 字 ' }, '内容太短'],
  [MemoryItemInput, { section: 'work', content: ` ${'字'.repeat(200)} ` }, undefined],
  [MemoryItemInput, { section: 'work', content: '字'.repeat(201) }, '不超过 200 字'],
  [MemoryItemPatch, { section: 'work' }, undefined],
  [MemoryItemPatch, {}, '没有要修改的内容'],
  [MemoryItemPatch, { content: '字' }, '内容太短'],
])('an item is checked before it is sent (%#)', (schema, item, message) => {
  expect(schema.safeParse(item).error?.issues[0]?.message).toBe(message);
});
