import { deflateSync } from 'node:zlib';
import { drawEmblem } from '../people/portraits';
import { PAPERS } from './papers';

type PdfPage = { heading: string; lines: string[] };

const GROUP = 20;

const hexOf = (text: string): string => Buffer.from(text, 'utf16le').swap16().toString('hex');

/** A PDF of text pages. Like many from offices, it names its Chinese font without bringing it along. */
export function drawPdf(pages: PdfPage[]): Buffer {
  const write = (text: string, size: number, y: number) => `BT /F1 ${size} Tf 56 ${y} Td <${hexOf(text)}> Tj ET`;
  const contents = pages.map(({ heading, lines }) =>
    deflateSync([write(heading, 20, 760), ...lines.map((line, index) => write(line, 12, 720 - index * 22))].join('\n')),
  );
  const idOf = (page: number) => 6 + page * 2;
  // Pages stand in groups, or a reader would go through all of them to find one.
  const groups = Array.from({ length: Math.ceil(pages.length / GROUP) }, (_, group) => ({
    id: idOf(pages.length) + group,
    ids: contents.slice(group * GROUP, (group + 1) * GROUP).map((_, page) => idOf(group * GROUP + page)),
  }));
  const refs = (ids: number[]) => `[${ids.map((id) => `${id} 0 R`).join(' ')}]`;
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    `<</Type/Pages/Count ${pages.length}/Kids${refs(groups.map(({ id }) => id))}>>`,
    '<</Type/Font/Subtype/Type0/BaseFont/STSong-Light/Encoding/UniGB-UTF16-H/DescendantFonts[4 0 R]>>',
    '<</Type/Font/Subtype/CIDFontType0/BaseFont/STSong-Light/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 5>>/DW 1000/W[1 95 500]/FontDescriptor 5 0 R>>',
    '<</Type/FontDescriptor/FontName/STSong-Light/Flags 4/FontBBox[-25 -254 1000 880]/ItalicAngle 0/Ascent 880/Descent -120/CapHeight 880/StemV 93>>',
    ...contents.flatMap((content, page) => [
      `<</Type/Page/Parent ${groups[Math.floor(page / GROUP)]!.id} 0 R/MediaBox[0 0 595 842]/Resources<</Font<</F1 3 0 R>>>>/Contents ${idOf(page) + 1} 0 R>>`,
      `<</Filter/FlateDecode/Length ${content.length}>>stream\n${content.toString('latin1')}\nendstream`,
    ]),
    ...groups.map(({ ids }) => `<</Type/Pages/Parent 2 0 R/Count ${ids.length}/Kids${refs(ids)}>>`),
  ];
  let file = '%PDF-1.7\n';
  const places = objects.map((object, index) => {
    const place = file.length;
    file += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  const table = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${places.join('')}`;
  const end = `trailer<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`;
  return Buffer.from(file + table + end, 'latin1');
}

const CHARACTERS_A_LINE = 40;
const LINES_A_PAGE = 30;

/** A text as it would come out of a printer. */
export function drawText(heading: string, text: string): Buffer {
  const inLines = new RegExp(`.{1,${CHARACTERS_A_LINE}}`, 'gu');
  const lines = text.split(/\r?\n/).flatMap((paragraph) => paragraph.match(inLines) ?? ['']);
  const pages = Array.from({ length: Math.ceil(lines.length / LINES_A_PAGE) }, (_, page) =>
    lines.slice(page * LINES_A_PAGE, (page + 1) * LINES_A_PAGE),
  );
  return drawPdf(pages.map((some, page) => ({ heading: page ? '' : heading, lines: some })));
}

const STEPS = ['签到与暖场', '开场致辞', '产品演示', '客户故事', '现场问答', '媒体采访', '合影与茶歇'];

/** A long document: each page goes through one step of an event. */
export const drawPlan = (title: string, pages: number): Buffer =>
  drawPdf(
    Array.from({ length: pages }, (_, page) => ({
      heading: page ? `${page + 1}. ${STEPS[page % STEPS.length]}` : title,
      lines: Array.from(
        { length: 28 },
        (_, line) => `${page + 1}.${line + 1}  ${STEPS[(page + line) % STEPS.length]}：确认负责人、时间和所需物料。`,
      ),
    })),
  );

export const COMPARISON = `# 竞品对比分析

五家同类产品的**定价**与*主要功能*，数据截至上周五。

## 结论

1. 两家上月调整了价格，平均上涨 12%
2. 只有一家支持~~离线~~弱网下的会议转写
   - 准确率约 \`92%\`
   - 需要单独购买

> 价格以官网公示为准。
> > 合同价另议。

## 定价与功能

| 产品 | 每人每月 | 会议转写 | 知识库 |
| :-- | --: | :-: | :-: |
| 甲 | 39 元 | 支持 | 支持 |
| 乙 | 45 元 | 支持 | 不支持 |
| 丙 | 28 元 | 不支持 | 支持 |

## 下一步

- [x] 整理公开资料
- [ ] 约两位客户做访谈
- [ ] 在评审会上讨论，见[评审材料](https://www.velmora.example/review)

\`\`\`ts
const share = seats / market; // 按席位估算，不含试用
\`\`\`

---

更多资料：https://www.velmora.example/report。
`;

/** A page that somebody sent along. */
const SIGN_UP_PAGE = `<!doctype html><html lang="zh"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>新品发布会报名</title><style>body{font:16px/1.6 sans-serif;margin:24px;color:#1a1a1a}h1{color:#6828f3}
input,button{font:inherit;padding:8px 12px;border:1px solid #ccc;border-radius:8px}button{border:0;background:#6828f3;color:#fff}</style>
<h1>新品发布会报名</h1><p>填写姓名即可报名，座位有限。</p>
<p><input id="name" placeholder="姓名"> <button id="send">报名</button></p><p id="done"></p><script>
document.getElementById('send').onclick = () => {
  const name = document.getElementById('name').value.trim();
  document.getElementById('done').textContent = name ? name + '，报名成功，到时见！' : '请先填写姓名。';
};
</script></html>`;

/** What a file of the samples holds, as its name says. */
export function contentsOf(name: string): Buffer {
  const paper = PAPERS[name];
  if (name.endsWith('.svg')) return Buffer.from(drawEmblem('#EFE9FF', '#6828F3'));
  if (name.endsWith('.pdf')) {
    const title = name.replace(/\.pdf$/, '');
    return paper ? drawText(title, paper) : drawPlan(title, 40);
  }
  if (name.endsWith('.md')) return Buffer.from(paper ?? COMPARISON);
  if (name.endsWith('.html')) return Buffer.from(SIGN_UP_PAGE);
  return Buffer.from(paper ?? `示例文件：${name}`);
}
