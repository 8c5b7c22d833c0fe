import { badgeText, extensionOf, fileKindLabel, formatSize, isHeic, isImageFile, jpegName } from './file-facts';

test.each([
  ['Report.TAR.GZ', 'gz', '压缩包', 'Report.TAR.jpg'],
  ['Plan.PDF', 'pdf', 'PDF', 'Plan.jpg'],
  ['song.opus', 'opus', '普通文件', 'song.jpg'],
  ['photo', '', '普通文件', 'photo.jpg'],
  ['a.b/c', 'b/c', '普通文件', 'a.b/c.jpg'],
  ['notes.', '', '普通文件', 'notes..jpg'],
  ['.env', 'env', '普通文件', '.jpg'],
])('%s is told by its name', (name, extension, kind, jpeg) => {
  expect([extensionOf(name), fileKindLabel(name), jpegName(name)]).toEqual([extension, kind, jpeg]);
});

test('pictures are told by type or name, in any case', () => {
  expect([isImageFile('a.PNG'), isImageFile('a', 'image/x'), isImageFile('png'), isImageFile('a.mp4')]).toEqual([
    true,
    true,
    false,
    false,
  ]);
  expect([isHeic('a.HEIC'), isHeic('a', 'IMAGE/heif-sequence'), isHeic('a.jpg', 'image/jpeg')]).toEqual([
    true,
    true,
    false,
  ]);
});

test.each([
  [1023, '1023 B'],
  [1024, '1.0 KB'],
  [1280, '1.3 KB'],
  [1024 ** 2 - 1, '1024.0 KB'],
  [1024 ** 2, '1.0 MB'],
  [5 * 1024 ** 3, '5120.0 MB'],
  [-1, ''],
  [Number.NaN, ''],
])('%d bytes read “%s”', (bytes, text) => expect(formatSize(bytes)).toBe(text));

test.each([
  [undefined, ''],
  [0, '0 B'],
  [1023, '1023 B'],
  [1536, '2 KB'],
  [1024 ** 2 - 1, '1024 KB'],
  [1024 ** 2, '1.0 MB'],
])('%s bytes read “%s”', (bytes, text) => expect(formatSize(bytes, { wholeKb: true })).toBe(text));

test.each([
  ['report.final.docx', 'DOCX'],
  ['a.tar.gz', 'GZ'],
  ['会议录音', ''],
  ['notes.backup', ''],
])('%s is a file of the kind “%s”', (name, extension) => expect(badgeText(name)).toBe(extension));
