import { scrubFrames, scrubText } from './scrub';

const jwt = 'eyJhbGciOiJIUzI1NiJ9.eyJzdWIiOiIxMjM0In0.c2lnbmF0dXJl';

const TEXTS: [string, string][] = [
  ['No mail to lin.w+x@mail.example.com today', 'No mail to [email] today'],
  [`got ${jwt}!`, 'got [token]!'],
  ['Authorization: Bearer abc123', 'Authorization: Bearer [token]'],
  ['{"authorization":"bearer abc123"}', '{"authorization":"bearer [token]"}'],
  ["headers: { Authorization: 'Bearer abc123' }", "headers: { Authorization: 'Bearer [token]' }"],
  ['password=hunter22&api-key = "k-123456", Secret: a b', 'password=[token]&api-key = "[token]", Secret: a b'],
  ['password=short', 'password=short'],
  ['GET https://a.example/chat?c=1&m=2#top (failed)', 'GET https://a.example/chat?[query]#top (failed)'],
  ['open content://media/photo/7, please', 'open [path] please'],
  ['ENOENT: /data/user/0/app/cache/report.pdf: gone', 'ENOENT: [path]: gone'],
  ['api/v1/data/x and C:\\Users\\lin\\a.txt', 'api/v1/data/x and [path]'],
  ['run 1b4e28ba-2fa1-11d2-883f-0016d3cca427 failed', 'run [id] failed'],
  [`hash ${'0a'.repeat(16)} key ${'Zz_-'.repeat(10)}x`, 'hash [token] key [token]'],
  ['call +86 138-0013-8000 now, code 123456', 'call [number] now, code 123456'],
  ['长'.repeat(500), `${'长'.repeat(400)}…`],
];

test.each(TEXTS)('%s', (text, clean) => expect(scrubText(text)).toBe(clean));

test('reads the lines of every engine, the outermost call first and no place of the machine', () => {
  const stack = [
    'Error: no call',
    '    at send (address at index.android.bundle:1:2345)',
    '    at Array.map (native)',
    '    at async load (http://10.0.2.2:8081/src/core/http/client.ts?platform=android:10:5)',
    '    at /Users/lin/app/node_modules/zod/index.js:3:4',
    'draw@/Users/lin/app/build/entry.js:7:8',
    'https://a.example/entry.js:9:1',
  ].join('\n');
  expect(scrubFrames(stack)).toEqual([
    { filename: 'entry.js', function: '<anonymous>', lineno: 9, colno: 1, in_app: true },
    { filename: 'entry.js', function: 'draw', lineno: 7, colno: 8, in_app: true },
    { filename: 'node_modules/zod/index.js', function: '<anonymous>', lineno: 3, colno: 4, in_app: false },
    { filename: 'src/core/http/client.ts', function: 'async load', lineno: 10, colno: 5, in_app: true },
    { filename: '<native>', function: 'Array.map', in_app: false },
    { filename: 'index.android.bundle', function: 'send', lineno: 1, colno: 2345, in_app: true },
  ]);
});

test('keeps the innermost calls of a deep stack', () => {
  const lines = Array.from({ length: 50 }, (_, depth) => `    at call${depth} (a.js:${depth + 1}:1)`);
  const frames = scrubFrames(lines.join('\n'));
  expect([frames.length, frames[0]?.function, frames[29]?.function]).toEqual([30, 'call29', 'call0']);
});
