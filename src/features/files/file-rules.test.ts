import { mimeFromName, previewSubtitle, safeFileName } from './file-rules';

const long = (length: number, rest = '') => 'n'.repeat(length) + rest;

test.each([
  ['a/b:c.txt', 'a_b_c.txt'],
  ['a//b', 'a_b'],
  ['..hidden', 'hidden'],
  ['....', 'file'],
  // Would lead out of the folder.
  [' ..', 'file'],
  ['\u3000.', 'file'],
  ['', 'file'],
  [long(120), long(120)],
  [long(126, '.PDF'), long(116, '.pdf')],
  [long(130), long(120)],
  // The device counts bytes, and a Chinese character has three.
  [`${'通'.repeat(100)}.docx`, `${'通'.repeat(83)}.docx`],
  [`${'😀'.repeat(60)}.png`, `${'😀'.repeat(58)}.png`],
  [`附件2.${'关于印发管理办法的通知'.repeat(9)}`, `附件2.${'关于印发管理办法的通知'.repeat(9)}`.slice(0, 86)],
])('%s is kept as %s', (name, safe) => {
  expect(safeFileName(name)).toBe(safe);
  expect(new TextEncoder().encode(safe).length).toBeLessThanOrEqual(255);
});

test('the type of a file and the facts below its name are told as far as they are known', () => {
  expect(['REPORT.PDF', 'a.tar.gz', '.pdf', 'readme'].map(mimeFromName)).toEqual([
    'application/pdf',
    ...Array(3).fill('application/octet-stream'),
  ]);
  const text = { kind: 'text', name: 'a.md', size: 2048, content: '', truncated: true } as const;
  expect(previewSubtitle(text)).toBe('2.0 KB · 预览已截断');
});
