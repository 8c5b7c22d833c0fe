/** What the documents of the samples say, by their names. */
export const PAPERS: Record<string, string> = {
  '季度产品评审 v3.pptx': `一、上季度的目标
审批平均用时从两天降到一天半，目标是一天。
新用户七日留存提高四个百分点，达到目标。

二、关键数据
注册转化率 6.8%，官网改版后提高 2.3%。
会议转写每周使用 1,200 次，比上季度多一倍。

三、下季度的重点
审批提醒、移动端会议、知识库权限。`,
  '客户访谈纪要.docx': `受访客户：远山物流，运营部三人
审批平均要等一天半，最慢的一步是财务。
希望在手机上就能看到附件，不用回到电脑前。
愿意试用新版，先从运营部的二十个人开始。

下一步
整理八位客户的共同问题，放进季度产品评审。`,
  '三季度预算.xlsx': `部门：预算，已用，剩余（万元）
研发部：420，265，155
产品部：180，96，84
市场部：360，241，119
人力行政部：90，52，38
合计：1,050，654，396

市场部的余额留给新品发布会。`,
  '周报汇总.docx': `产品部
首页改版第三稿已确认，注册流程还差一天。
研发部
接口鉴权改完，演示环境可以彩排。
市场部
发布会场地和主视觉已定，媒体名单联系了一半。`,
  '供应商合同（盖章版）.pdf': `甲方：示例科技
乙方：会展中心服务有限公司

第一条　乙方提供三号馆及音响、灯光和网络专线。
第二条　场地费 86,000 元，签订后付一半，活动后付清。
第三条　活动改期须提前五个工作日书面通知。`,
  '改版排期与分工.xlsx': `工作：负责人，状态
首页设计：宋雨桐，已定稿
前端开发：何俊杰，进行中
数据埋点：方明哲，进行中
文案：梁诗雅，待确认`,
  '礼品发票.pdf': `购买方：示例科技
项目：访谈礼品，8 份
单价：160.00 元
价税合计：1,280.00 元`,
  '晚餐发票.pdf': `购买方：林晓雯
项目：餐饮服务
价税合计：2,460.00 元`,
  '平板电脑报价单.pdf': `平板电脑，11 英寸，4 台
单价：3,999.00 元
合计：15,996.00 元
报价到本周五有效。`,
  'Launch plan.md': `# Launch in Singapore

64 guests, two hours, **one message**: your assistant gets the work done.

| Time | What | Who |
| :-- | :-- | :-- |
| 13:30 | Doors open | Priya |
| 14:00 | Welcome | Amelia |
| 14:10 | Demo on stage | Lin |
| 14:30 | Guests try it | everybody |

- [x] Book the hall
- [ ] Rehearse the demo`,
  'Guest list.xlsx': `Name: company, seat
Grace Lim: Harbour Logistics, 1
Daniel Tan: Straits Media, 2
Mei Chua: Orchard Hotels, 3`,
  'Venue contract.pdf': `Between the Marina Hall and the Hong Kong office.
The hall is ours from noon to 6 pm, with sound, light and two technicians.
Half of the fee is due now, the rest after the event.`,
};
