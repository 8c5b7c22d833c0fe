import type { Citation, SourceLine } from '@/contracts/citations';

export type Reply = { text: string; citations?: Citation[]; sources?: SourceLine[] };

const HANDBOOK = '00000008-0000-4000-8000-000000000001';
const PLAN = '00000008-0000-4000-8000-000000000002';
const VERSION = '00000008-0000-4000-8000-000000000009';

const citation = (n: number, rest: Pick<Citation, 'itemId' | 'key' | 'quote' | 'documentTitle'>): Citation => ({
  n,
  versionId: VERSION,
  kind: 'text',
  status: 'verified',
  citation: `《${rest.documentTitle}》第 ${n} 节`,
  heading: null,
  page: n,
  bbox: null,
  ...rest,
});

const report: Reply = {
  text: `我对照了上季度的数据和发布计划，**整体进度正常**，有一处需要你留意[1]。

| 项目 | 负责人 | 进度 | 截止 |
| --- | --- | ---: | --- |
| 官网改版 | 宋雨桐 | 80% | 本周五 |
| 发布会演示 | 陈志远 | 65% | 下周二 |
| 客户回访 | 许安然 | 100% | 已完成 |

接下来建议按这个顺序处理：

1. 先确认演示环境的数据，避免彩排时再改；
2. 把改版后的注册转化率补进周报[2]；
3. 约市场部过一遍发布会流程。

需要自己核对转化率时，可以运行：

\`\`\`sql
select date(created_at) as day, count(*) as signups
from accounts
where created_at >= current_date - interval '7 days'
group by day
order by day;
\`\`\`

要我把第三步直接约成会议吗？`,
  citations: [
    citation(1, { itemId: PLAN, key: 's1', quote: '演示环境须在彩排前两天冻结数据。', documentTitle: '新品发布计划' }),
    citation(2, {
      itemId: HANDBOOK,
      key: 's2',
      quote: '周报应包含注册转化率及其变化。',
      documentTitle: '产品部工作手册',
    }),
  ],
  sources: [
    { itemId: PLAN, title: '新品发布计划', numbers: [1] },
    { itemId: HANDBOOK, title: '产品部工作手册', numbers: [2] },
  ],
};

const greeting: Reply = { text: '你好！今天有两场会议，第一场在上午十点。需要我先把材料整理出来吗？[表情:hi]' };

const thanks: Reply = { text: '不客气，有需要随时叫我。' };

/** What the assistant answers to a message. */
export function replyTo(question: string): Reply {
  if (/^(你好|您好|嗨|早|hi\b|hello\b)/i.test(question)) return greeting;
  return /谢谢|多谢|thank/i.test(question) ? thanks : report;
}
