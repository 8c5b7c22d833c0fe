import type { DraftDto } from '@/contracts/cards';

// Wednesday morning in the company. The samples are made when their files are first read.
jest.useFakeTimers({ now: new Date('2027-03-03T02:00:00Z') });
const { Cards } = jest.requireActual<typeof import('../cards/cards')>('../cards/cards');
const { Talks } = jest.requireActual<typeof import('../chats/talks')>('../chats/talks');
const { Runs } = jest.requireActual<typeof import('../runs/runs')>('../runs/runs');
const { Spaces } = jest.requireActual<typeof import('../spaces/spaces')>('../spaces/spaces');
const { InProcessSite } = jest.requireActual<typeof import('../in-process')>('../in-process');

const site = new InProcessSite();
site.of(Cards);
site.of(Spaces);
site.of(Runs);

/** What the assistant answers Lin, as it reads, followed by what stands on each card. */
async function ask(text: string): Promise<string> {
  const lin = site.enterprise.named('lin');
  const talk = site.of(Talks).withAssistant(lin);
  const before = talk.messages.length;
  site.ask(lin, 'POST', `/conversations/${talk.id}/messages`, { text });
  await jest.advanceTimersByTimeAsync(30_000);
  const said = talk.messages.slice(before + 1).map(({ content }) => {
    if (!content.draftId) return content.text?.replace(/\[([^\]]+)\]\(\/[^)]+\)/g, '<$1>');
    const { title, fields } = site.ask(lin, 'GET', `/intents/drafts/${content.draftId}`) as DraftDto;
    return [title, ...fields.map(({ value }) => value)].join(', ');
  });
  return said.join('\n').replace(/\n+(- )?/g, '\n');
}

test.each([
  ['What can you do?', /^I can look up your calendar/],
  [
    "What's on my calendar tomorrow?",
    /^Tomorrow \(Thu, Mar 4\): 3 .*\n09:30–11:00 <校对产品手册>\n13:30–14:30 <需求梳理>, 二楼讨论区\n15:00–15:45 /,
  ],
  ['When is the product review?', /^Mon, Mar 8 10:00–12:00 <季度产品评审>, 一号会议室$/],
  ['Who will be at the product review?', /^<季度产品评审>: 林晓雯, 秦川, 陈志远, 韦嘉敏, 宋雨桐, 方明哲\.$/],
  ['Summarise what I missed', /^5 chats .*\n<新品发布会>, 3 new messages: 演示环境准备好了/],
  ['What do I have to finish this week?', /^You have \d tasks? to finish by Sun, Mar 7:/],
  ['我这周要交什么？', /项任务要完成/],
  ['What am I late with?', /^You are late with 1 task:\n<更新产品路线图>, due Fri, Feb 26, late$/],
  [
    'Who is free tomorrow at 2 pm?',
    /^Tomorrow \(Thu, Mar 4\) 14:00–15:00: (?!.*(陈志远|韦嘉敏)).*宋雨桐.* are free\.$/,
  ],
  ['Where is the budget?', /^Here it is:\n<三季度预算.xlsx>, in your files$/],
  ['Move my meeting tomorrow to 5 pm', /\n需求梳理, 2027-03-04 17:00 - 18:00, 二楼讨论区, 陈志远、何俊杰$/],
  ['Schedule a meeting with Chen tomorrow at 3 pm about the budget', /\nBudget, 2027-03-04 15:00 - 16:00, .*, 陈志远$/],
  ['Remind me to send the weekly report by Friday', /\nSend the weekly report, 2027-03-05 18:00, 中$/],
  ['Tell me a joke', /^I can't help with that\. I can .*(\n.+){3}$/],
  ['今天下午有什么安排？', /^今天（3月3日 周三）有 1 项安排：\n14:00–16:00 <写评审材料>$/],
  ['下周一有会吗？', /^3月8日 周一有 1 项安排：\n10:00–12:00 <季度产品评审>，一号会议室$/],
  [
    '周五前我要完成哪些任务？',
    /^3月5日 周五前，你有 2 项任务要完成：\n<更新产品路线图>.*已逾期\n<确认首页文案>，3月4日 周四截止$/,
  ],
  ['谁负责官网改版？', /^<官网改版>由宋雨桐负责。$/],
  ['发布会在哪里办？', /^3月15日 周一 14:00–17:00 <新品发布会>，会展中心三号馆$/],
  ['陈志远明天下午有空吗？', /^明天（3月4日 周四） 陈志远有空的时间：14:30–17:00。$/],
  ['把季度产品评审推迟半小时', /\n季度产品评审, 2027-03-08 10:30 - 12:30, /],
  ['让志远周五前补齐接口文档', /\n补齐接口文档, 陈志远, 2027-03-05 18:00, /],
  ['我錯過了什麼？', /^有 5 個對話你還沒有看：\n<新品发布会>，3 條新消息/],
  ['競品對比分析在哪裡？', /^找到了：\n<竞品对比分析.md>，在你的文件裏/],
  ['和陳志遠約明天下午三點開會討論預算', /^會議安排好了.*\n討論預算, 2027-03-04 15:00 - 16:00, .*, 陈志远$/],
  ['把明天的會議改到下午五點', /^好的，改動列在卡片上。\n需求梳理, 2027-03-04 17:00 - 18:00, /],
  ['metting with Chen tomorow at 3 about the budget', /\nBudget, 2027-03-04 15:00 - 16:00, .*, 陈志远$/],
  ['Meeting with 陈志远 tomorrow at 4 pm', /^Here is .*\nMeeting with 陈志远, 2027-03-04 16:00 - 17:00, /],
  ['每周一提醒我交周报', /\n交周报, 2027-03-08 09:00 - 10:00, 每周一 09:00$/],
  ['Add Song to the requirements meeting', /\n需求梳理, 2027-03-04 13:30 - 14:30, .*宋雨桐/],
  [
    'Ask Zhou and Gao to test the login page by Friday',
    /\nTest the login page, 周子轩, .*\nTest the login page, 高远, /,
  ],
  ['Is Song free this week?', /^Today .*: 宋雨桐 is free .*\nTomorrow .*\nFri, Mar 5: /],
  ['我和志远这周有哪些会？', /有 3 项安排：(\n.*<(接口联调|发布会彩排|需求梳理)>.*){3}$/],
  ['Compare the prices of our competitors', /Here is the comparison: /],
  ['The meeting at 3 was cancelled', /^I can't help with that\. /],
  ['我刚开完会', /^这个我帮不上忙。/],
  ['How do I change my password?', /^Open \*\*Me\*\*, then \*\*Security/],
  ['怎么建群', /选“群组对话”。$/],
  ['Coffee with Song at 3:30', /\nCoffee, 2027-03-03 15:30 - 16:30, .*, 宋雨桐$/],
  ['Cancel my dentist appointment', /\n牙科复诊, 2027-03-03 18:30 - 19:30$/],
  ["Tell Chen I'm running late", /^I can't do that for you, .*\n<陈志远>/],
  ['How is the website relaunch going?', /^“<官网改版>” is \d+% done: .*\n(.+\n)*<设计注册流程>: 宋雨桐, 80%/],
  ['When are Chen and I both free tomorrow?', /: you and 陈志远 are free 09:00–09:30, 11:00–13:30, /],
  ['有什么要我审批的？', /^有 2 项等你决定：\n唐佳怡 提交的「<用户访谈礼品报销>」/],
  ['把評審改到星期三', /\n季度产品评审, 2027-03-10 10:00 - 12:00, /],
  ['志遠聽日得閒嗎', /^明天（3月4日 週四） 陈志远有空的時間/],
])('on the first day somebody asks: %s', async (question, answer) => expect(await ask(question)).toMatch(answer));

test.each([
  [['What do I have today?', 'and tomorrow?'], /^Tomorrow \(Thu, Mar 4\): 3 /],
  [['志远明天有空吗？', '那嘉敏呢'], /^明天（3月4日 周四） 韦嘉敏/],
  [['When is my next meeting?', "Who's coming?"], /^<需求梳理>: 林晓雯, /],
  [['Meeting with Chen tomorrow at 3 about hiring', 'make it Friday'], /\nHiring, 2027-03-05 15:00 - 16:00, /],
  [['产品评审什么时候？', '推迟半小时'], /\n季度产品评审, 2027-03-08 10:30 - 12:30, /],
  [['Move the product review to Tuesday', 'Wednesday instead'], /\n季度产品评审, 2027-03-10 10:00 - 12:00, /],
  [['Move the product review', 'Friday at 2'], /\n季度产品评审, 2027-03-05 14:00 - 16:00, /],
  [['提醒我明天交报告', '算了'], /^好的，不做了。$/],
])('goes on with what was said: %j', async (said, answer) => {
  const answers: string[] = [];
  for (const text of said) answers.push(await ask(text));
  expect(answers.at(-1)).toMatch(answer);
});
