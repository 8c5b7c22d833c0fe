import { download } from './downloads';

test('a file keeps its name, and Android can read where it is', async () => {
  const place = await download('https://files.velmora.example/1', ['downloads'], '[终稿] 预算 50%.xlsx');
  expect(decodeURIComponent(place)).toMatch(/\/downloads\/\[终稿\] 预算 50%\.xlsx$/);
  expect(place).not.toMatch(/[[\]]/);
});
