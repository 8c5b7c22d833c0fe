import type { MarkedToken, Token, Tokens } from 'marked';
import { growingBlocksReader } from './growing-markdown';
import { isShown, lexMarkdown } from './lex-markdown';

const REPLY = `## 标题 **一**

先看**重点：**再看*斜体里有**粗**的*，***都有***与~~删掉~~的，见[1, 2]和\`items[0]\`。
下面是清单：
- 第一项 **[差旅中心](https://a.example/a_b)**
  - 子项 ![图](https://a.example/p.png) 在此
- [x] 办完

- [ ] 待办<br>两行 &lt;b&gt;

在第 2024 年：

1. **一**

   \`\`\`ts
   const a = b ** c; // [x
   - d
   \`\`\`

2. 二

如下表：
| 城市 | **上限** |
| :-- | --: |
| 一类 | \`600\` |
| 二类 | 见[3] |

> 引文
> - *又*一段

---

[注]: 数据截至九月

+ 完`;

/** All that shows of a text, with a sign for each kind of block. */
const shown = (tokens: readonly Token[]): string =>
  (tokens as MarkedToken[])
    .map((token) => {
      const inner = 'tokens' in token && token.tokens ? shown(token.tokens) : '';
      if (token.type === 'list')
        return token.items.map((item) => `•${item.checked ?? ''}${shown(item.tokens)}`).join('');
      if (token.type === 'table')
        return [token.header, ...token.rows]
          .flat()
          .map((cell) => shown(cell.tokens))
          .join('');
      if (token.type === 'heading') return `#${inner}`;
      if (token.type === 'blockquote') return `>${inner}`;
      if (token.type === 'hr') return '—';
      return inner || ('text' in token ? token.text : '');
    })
    .join('')
    .replace(/\s/g, '');

test('nothing that shows of a growing text is taken back', () => {
  const whole = shown(lexMarkdown(REPLY));
  const read = growingBlocksReader();
  for (let length = 1; length <= REPLY.length; length++) {
    const now = shown(read(REPLY.slice(0, length)));
    expect(now).toBe(whole.slice(0, now.length));
  }
  expect(shown(read(REPLY))).toBe(whole);
});

test.each([1, 7, 40])('a text that came in pieces of %d reads as the whole', (size) => {
  const read = growingBlocksReader();
  for (let length = size; length < REPLY.length; length += size) read(REPLY.slice(0, length));
  expect(shown(read(`${REPLY}。`))).toBe(shown(lexMarkdown(`${REPLY}。`)));
});

const rows = (count: number) => Array.from({ length: count }, (_, index) => index);

test.each<[string, text: string, parts: (block: Token) => unknown[]]>([
  [
    'items',
    rows(9)
      .map((row) => `${row}. 第 ${row} 项\n`)
      .join(''),
    (block) => (block as Tokens.List).items,
  ],
  [
    'rows',
    `| 甲 |\n| - |\n${rows(9)
      .map((row) => `| ${row} |\n`)
      .join('')}`,
    (block) => (block as Tokens.Table).rows,
  ],
])('finished %s are read once', (_, text, parts) => {
  const read = growingBlocksReader();
  const earlier = parts(read(`前言\n\n${text}`)[1]!);
  const [, block, ...others] = read(`前言\n\n${text}\n后语`);
  expect(earlier).toHaveLength(9);
  expect(
    parts(block!)
      .slice(0, 8)
      .every((part, index) => part === earlier[index]),
  ).toBe(true);
  expect(others).toHaveLength(1);
});

test('what follows closed marks shows, whatever was opened before', () => {
  const text = '***甲*****乙**是丙';
  expect(shown(growingBlocksReader()(text))).toBe(shown(lexMarkdown(text)));
});

test('a row keeps its words when the next one begins with a break', () => {
  const text = '| 甲 |\n|-|\n一 **二\n<br>三\n\n四';
  const read = growingBlocksReader();
  for (let length = 1; length < text.length; length++) read(text.slice(0, length));
  expect(shown(read(text))).toBe(shown(lexMarkdown(text)));
});

test('a text that begins anew is read anew', () => {
  const read = growingBlocksReader();
  read('第一段\n\n- 第二段\n- 第三段');
  expect(shown(read('重新开始\n\n第二段'))).toBe('重新开始第二段');
  expect(read('重新开始\n\n第二段').filter(isShown)).toHaveLength(2);
});

test.each([
  ['lists in lists', '- '.repeat(400)],
  ['quotes in quotes', '> '.repeat(9000)],
  ['underscores', '_'.repeat(9000)],
  ['stars', '*'.repeat(9000)],
  ['open marks', '**甲 *乙 __丙 _丁 ~~戊 ![己 [庚]'.repeat(300)],
  ['columns', `${'|甲'.repeat(5000)}|\n${'|-'.repeat(5000)}|\n${'|乙|\n'.repeat(5000)}\n`],
  ['empty rows', `${'|甲'.repeat(50)}|\n${'|-'.repeat(50)}|\n${'|\n'.repeat(20_000)}\n`],
  ['blanks', `甲\n${' '.repeat(40_000)}`],
])('the words behind many %s are there, also while they are written', (_, before) => {
  const text = `${before}末尾的字`;
  expect(shown(lexMarkdown(text))).toMatch(/末尾的字$/);
  expect(shown(growingBlocksReader()(text))).toMatch(/末尾的字$/);
});
