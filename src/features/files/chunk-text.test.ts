import { chunkText } from './chunk-text';

const long = (length: number) => 'a'.repeat(length);

test('a long text is cut where its lines end', () => {
  const lengths = (text: string) => chunkText(text).map(({ length }) => length);
  expect(lengths(`${long(3000)}\n${long(1199)}\n${long(299)}`)).toEqual([3000, 1499]);
  expect(lengths(`\n${long(8999)}`)).toEqual([4000, 4000, 1000]);
  expect(lengths(long(4000))).toEqual([4000]);
  expect(lengths(`${long(1000)} ${long(3500)}`)).toEqual([1000, 3500]);
  expect(chunkText(`${long(3999)}😀`)[1]).toBe('😀');
});
