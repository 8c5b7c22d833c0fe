import { citing } from '../knowledge/samples';
import { dateInWords, workday } from '../moments';

/** What the assistant says: the text, which it writes piece by piece, and what else the finished message holds. */
export type Reply = { text: string; [more: string]: unknown };

const report: Reply = {
  text: `我对照了上季度的数据和发布计划，**整体进度正常**，有一处需要你留意[1]。

| 项目 | 负责人 | 进度 | 截止 |
| --- | --- | ---: | --- |
| 官网改版 | 宋雨桐 | 80% | ${dateInWords(workday(1))} |
| 发布会演示 | 陈志远 | 65% | ${dateInWords(workday(7))} |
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
  ...citing(['rehearsal', '演示环境须在彩排前两天冻结数据'], ['report', '周报应包含注册转化率及其变化']),
};

const travel: Reply = {
  text: `## 出差报销要点

按现行制度，**住宿按城市分档，**行程结束后十五个工作日内报销[1, 2]。具体标准如下：

| 城市类别 | 每晚上限 | 例子 | 超出标准时 |
| :-- | --: | :-- | :-- |
| 一类 | 600 元 | 北京、上海、深圳、香港 | 事先由部门负责人批准，凭批准单报销 |
| 二类 | 450 元 | 成都、杭州、武汉、西安 | 同上 |
| 其他 | 350 元 | 其余城市 | 同上 |

### 提交之前

- [x] 行程单已经在你的文件里
- [ ] 发票抬头核对为公司全称
- [ ] 住宿水单
  - 前台盖章，或者
  - 订房平台开具的明细

> 逾期提交的，由部门负责人说明原因。

#### 顺便说一句

你上周去成都是为了看改版效果，注册转化率确实在涨[3]。导出明细的命令是 \`report --from 2025-07 --items[0]\`，表格也可以直接在 [差旅中心](https://example.com/travel) 填写，或者写信给 finance@example.com。

1. 打开差旅中心，选“新建报销”；
2. 上传三份材料，
   金额会自动填好；
3. 提交后，部门负责人会在任务里收到提醒。

---

需要我先替你把报销单填到第二步吗？`,
  ...citing(
    ['hotels', '一类城市每晚不超过 600 元，二类城市每晚不超过 450 元'],
    ['deadline', '行程结束后十五个工作日内报销', { status: 'approximate' }],
    ['conversion', '九月 6.8%', { kind: 'figure', status: 'unverified' }],
  ),
};

const greeting: Reply = { text: '你好！今天有两场会议，第一场在上午十点。需要我先把材料整理出来吗？[表情:hi]' };

const thanks: Reply = { text: '不客气，有需要随时叫我。' };

/** What the assistant answers to a message. */
export function replyTo(question: string): Reply {
  if (/^(你好|您好|嗨|早|hi\b|hello\b)/i.test(question)) return greeting;
  if (/报销|出差|差旅|expense|travel/i.test(question)) return travel;
  return /谢谢|多谢|thank/i.test(question) ? thanks : report;
}
