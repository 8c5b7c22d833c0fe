import { blocksOf, growingBlocksReader } from './lex-markdown';

const REPLY = `## 标题

- 甲

- 乙[1]

  还是乙

2024 年的数字：

\`\`\`\`md
# 不是标题

- 不是列表

\`\`\`
\`\`\`\`

1. 一

   \`\`\`
   x

   y
   \`\`\`

2. 二

| 城市 | 上限 |
| --- | --: |
| 一类 | 600 |

> 引文

> 又一段

***

**重点** 和 \`code\`

+ 完`;

const rawOf = (blocks: ReturnType<typeof blocksOf>) => blocks.map(({ raw }) => raw.trimEnd());

test('a text read as it grows has the blocks of the whole text', () => {
  const read = growingBlocksReader();
  for (let length = 1; length <= REPLY.length; length++) {
    const text = REPLY.slice(0, length);
    expect(rawOf(read(text))).toEqual(rawOf(blocksOf(text, true)));
  }
});

test('finished blocks are read once', () => {
  const read = growingBlocksReader();
  const earlier = read(REPLY).slice(0, -1);
  const later = read(`${REPLY}成\n\n最后一段`);
  expect(earlier.filter((block, index) => block !== later[index])).toEqual([]);
});

test('a text that begins anew is read anew', () => {
  const read = growingBlocksReader();
  read('第一段\n\n第二段\n\n第三段');
  expect(rawOf(read('重新开始\n\n第二段'))).toEqual(['重新开始', '第二段']);
});
