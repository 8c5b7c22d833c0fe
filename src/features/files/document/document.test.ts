import { parseMarkdown } from './blocks';
import { parseInline } from './spans';

const blocksOf = (text: string) => [...parseMarkdown(text)];
const paragraph = (text: string) => ({ type: 'paragraph', text });
const item = (text: string, rest: object = {}) => ({
  text,
  depth: 0,
  marker: '•',
  ordered: false,
  checked: null,
  ...rest,
});

test.each<[string, string, object[]]>([
  ['joins Chinese lines directly and others with a blank', '第一行，\n第二行 a\nb', [paragraph('第一行，第二行 a b')]],
  ['keeps a line that ends in two spaces or a backslash', 'a  \nb\\\nc \nd', [paragraph('a\nb\nc d')]],
  [
    'ends a paragraph where something else begins',
    'a\n## b ##\n***\n===',
    [paragraph('a'), { type: 'heading', level: 2, text: 'b' }, { type: 'rule' }, paragraph('===')],
  ],
  [
    'takes neither seven nor bare number signs for a heading',
    '####### a\n\n#b',
    [paragraph('####### a'), paragraph('#b')],
  ],
  [
    'keeps code as it is, with blanks for tabs, up to a fence of its own kind',
    '```ts\n\ta\r\n~~~\n  ````x\nb',
    [{ type: 'code', text: '    a\n~~~' }, paragraph('b')],
  ],
  ['takes an unclosed fence to the end', '~~~\na\n\n# b', [{ type: 'code', text: 'a\n\n# b' }]],
  ['quotes up to the next blank line', '> a\nb\n> > c\n\nd', [{ type: 'quote', text: 'a\nb\n> c' }, paragraph('d')]],
  [
    'counts how deep the items of a list are, whatever their marks',
    '- a\n  2) b\n    more\n    * c\n  + d\n\n- [x] e\n- [ ] f\n- [x]\n\n\n- g',
    [
      {
        type: 'list',
        continues: false,
        items: [
          item('a'),
          item('b more', { depth: 1, marker: '2.', ordered: true }),
          item('c', { depth: 2 }),
          item('d', { depth: 1 }),
          item('e', { checked: true }),
          item('f', { checked: false }),
          item('[x]'),
        ],
      },
      { type: 'list', continues: false, items: [item('g')] },
    ],
  ],
  [
    'gives each row of a table as many cells as its header',
    '| a | b \\| c |\n|:-:|--:|\n| 1 |\n2 | 3 | 4\n\n| a |\n| - | - |',
    [
      {
        type: 'table',
        header: ['a', 'b | c'],
        align: ['center', 'right'],
        rows: [
          ['1', ''],
          ['2', '3'],
        ],
      },
      paragraph('| a | | - | - |'),
    ],
  ],
])('a document %s', (_, text, blocks) => expect(blocksOf(text)).toEqual(blocks));

test.each<[string, object[]]>([
  ['**a _b_** c', [{ text: 'a ', bold: true }, { text: 'b', bold: true, italic: true }, { text: ' c' }]],
  [
    'snake_case_name a*b*c ~~d~~',
    [{ text: 'snake_case_name a' }, { text: 'b', italic: true }, { text: 'c ' }, { text: 'd', strike: true }],
  ],
  ['***a***', [{ text: '*a', bold: true }, { text: '*' }]],
  ['`` a`b `` `c', [{ text: 'a`b', code: true }, { text: ' `c' }]],
  ['** a** \\*b\\* \\c [d] **e', [{ text: '** a** *b* \\c [d] **e' }]],
  [
    '见 https://a.example/b?c=1。或 <http://d.example>.',
    [
      { text: '见 ' },
      { text: 'https://a.example/b?c=1', href: 'https://a.example/b?c=1' },
      { text: '。或 ' },
      { text: 'http://d.example', href: 'http://d.example' },
      { text: '.' },
    ],
  ],
  [
    '[**a** b](HTTPS://c.example "d") [e](./f.md) ![g](h.png)',
    [{ text: 'a', bold: true, href: 'HTTPS://c.example' }, { text: ' b', href: 'HTTPS://c.example' }, { text: ' e g' }],
  ],
  ['[a](javascript:alert) a<BR/>b', [{ text: 'a a\nb' }]],
])('%s is read', (text, spans) => expect(parseInline(text)).toEqual(spans));

test('marks that nobody closes take no longer than others', () => {
  const marks = [
    '**a ',
    '*a ',
    '_a ',
    '~~a ',
    '`a ``a ',
    '[a ',
    '[a](b ',
    '[a](b',
    '<http://a',
    'http://a.,.,',
    '![',
    '*a _b ~~c ',
  ];
  const from = performance.now();
  for (const mark of marks) {
    const text = mark.repeat(80_000 / mark.length);
    expect(parseInline(text)).not.toHaveLength(0);
  }
  const blanks = ' '.repeat(80_000);
  parseInline(`[a](${blanks}b`);
  for (const line of [`# a${blanks}b`, `-${blanks}b`, `| a |\n|-${blanks}b`, `- - ${blanks}b`]) blocksOf(line);
  expect(performance.now() - from).toBeLessThan(3000);
});

test('a long document is cut into the same lines, wherever one piece of it ends', () => {
  const line = '一行文字';
  for (const end of ['\n', '\r\n', '\r']) {
    const texts = blocksOf(`- ${line}${end}`.repeat(9000)).flatMap((block) =>
      block.type === 'list' ? block.items : [],
    );
    expect([texts.length, new Set(texts.map(({ text }) => text))]).toEqual([9000, new Set([line])]);
  }
});

test('quotes without end show their rest as text', () => {
  let text = '>'.repeat(100_000);
  let depth = 0;
  for (; ; depth++) {
    const [block] = parseMarkdown(text, depth);
    if (block?.type !== 'quote') break;
    text = block.text;
  }
  expect(depth).toBe(32);
});
