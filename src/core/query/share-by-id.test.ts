import { shareById } from './share-by-id';

test('unchanged records keep their identity when another one moves before them', () => {
  const before = [
    { id: 1, text: 'a' },
    { id: 2, text: 'b' },
    { id: 3, text: 'c' },
  ];
  const after = shareById(before, [
    { id: 3, text: 'new' },
    { id: 1, text: 'a' },
    { id: 2, text: 'b' },
  ]) as typeof before;
  expect(after.map(({ text }) => text)).toEqual(['new', 'a', 'b']);
  expect([after[1] === before[0], after[2] === before[1]]).toEqual([true, true]);
  expect(
    shareById(
      before,
      before.map((record) => ({ ...record })),
    ),
  ).toBe(before);
});
