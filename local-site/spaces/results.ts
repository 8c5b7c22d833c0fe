import type { Person } from '../enterprise';
import { citing } from '../knowledge/samples';
import { dayOf, now, workday } from '../moments';
import type { Task } from '../tasks/task-rules';
import type { Tell } from '../words/language';
import { dateText } from '../words/wording';
import { lastDayOf, type Space, stageOf } from './space';

type Given = { space: Space; task: Task; tasks: Task[]; people: Person[]; tell: Tell };

/** What is handed in: a few words for the chat, with their sources, and a document. */
type Result = { said: string; document: string; [more: string]: unknown };

const section = (head: string, ...lines: string[]): string => `## ${head}\n\n${lines.join('\n')}`;
const table = (...rows: string[][]): string =>
  [rows[0]!, rows[0]!.map(() => '---'), ...rows.slice(1)].map((row) => `| ${row.join(' | ')} |`).join('\n');

const CONVERSION: [chinese: string, english: string, percent: number][] = [
  ['七月', 'July', 4.5],
  ['八月', 'August', 6.1],
  ['九月', 'September', 6.8],
];

/** What the company's documents say, with a chart. */
function findings({ space, tell }: Given): Result {
  const { citations, sources } = citing(
    ['conversion', '官网改版在八月上线，当月转化率由 4.5% 升至 6.1%，九月达到 6.8%'],
    ['rehearsal', '演示环境须在彩排前两天冻结数据'],
    ['hotels', '一类城市每晚不超过 600 元，二类城市每晚不超过 450 元'],
  );
  const facts = tell(
    [
      '官网改版以后，注册转化率从 4.5% 升到了 6.8%',
      '演示环境要在彩排前两天冻结数据，排时间时要留出来',
      '住宿每晚最多 600 元，算预算时按这个来',
    ],
    [
      'Since the website was redone, 6.8% of its visitors sign up, and no longer only 4.5%',
      'The data of a demo is frozen two days before its rehearsal, so the schedule needs room for that',
      'A hotel costs up to 600 yuan a night, which is what to plan with',
    ],
  );
  const bars = CONVERSION.map(([chinese, english, percent]) => [
    tell(chinese, english),
    `${percent}%`,
    '▇'.repeat(Math.round(percent * 2)),
  ]);
  return {
    said: `${tell('企业知识里有三点用得上：', 'Three things in the company’s documents are of use:')}\n\n${facts.map((fact, index) => `- ${fact}[${index + 1}]`).join('\n')}`,
    citations,
    sources,
    document: [
      section(tell('用得上的', 'Of use'), ...facts.map((fact) => `- ${fact}`)),
      section(
        tell('注册转化率', 'Visitors who sign up'),
        table([tell('月份', 'Month'), tell('转化率', 'Share'), ' '], ...bars),
      ),
      section(tell('出处', 'Where it says so'), ...citations.map(({ citation }) => `- ${citation}`)),
      section(
        tell('没有找到的', 'Not found'),
        tell(
          `企业知识里没有「${space.name}」的预算和外面的报价。还缺别的数据时，告诉我从哪里查，再退回给我。`,
          `The documents hold no budget for “${space.name}”, and no prices of others. If more is missing, return the task and say where to look.`,
        ),
      ),
    ].join('\n\n'),
  };
}

/** A first version that follows from the plan of the space. */
function proposal({ space, tasks, tell }: Given): Result {
  const { name, description, plannedEndAt } = space;
  const stages = space.stages.map((stage) => {
    const made = stageOf(stage, tasks).tasks;
    const owners = [...new Set(made.map(({ ownerName }) => ownerName))].join(tell('、', ', '));
    const titles = made.map(({ title }) => title).join(tell('；', '; '));
    return `- **${stage.name}** · ${owners}${tell('：', ': ')}${titles}`;
  });
  const end = plannedEndAt && dateText(lastDayOf(plannedEndAt), tell);
  return {
    said: tell(
      '初稿按空间的目标和计划写好了，有三个地方要你来定：预算、范围和最后由谁点头。',
      'The first version follows the goal and the plan of the space. Three things are for you to decide: the budget, the scope, and who has the last word.',
    ),
    document: [
      section(tell('要做成什么', 'What it is for'), description ?? name),
      ...(stages.length ? [section(tell('怎么做', 'How we get there'), ...stages)] : []),
      ...(end ? [section(tell('什么时候', 'When'), tell(`${end}之前全部完成。`, `All of it is done by ${end}.`))] : []),
      section(
        tell('要你来定的', 'For you to decide'),
        ...tell(
          ['- [ ] 预算上限', '- [ ] 哪些事这次不做', '- [ ] 最后由谁点头'],
          ['- [ ] The most it may cost', '- [ ] What is left out this time', '- [ ] Who has the last word'],
        ),
      ),
    ].join('\n\n'),
  };
}

/** Who sees to what on the last days. */
function runningOrder({ task, people, tell }: Given): Result {
  const steps = tell(
    [
      '确认地点、名单和预算',
      '发出通知，收齐回复',
      '从头走一遍，问题当场分给人',
      '提前一小时到，按清单核对',
      '道谢，把反馈汇总成一页',
    ],
    [
      'Settle the place, the list and the budget',
      'Tell everybody, and gather the replies',
      'Go through it once, and give each problem to somebody',
      'Be there an hour early, with the list below',
      'Say thank you, and sum up on one page what was said',
    ],
  );
  const [first, last] = [dayOf(now()), dayOf(task.plannedEndAt)];
  const rows = steps.flatMap((step, index) => {
    const day = dayOf(workday(index - 3, '12:00', last));
    const who = people[index % people.length]!.name;
    return day >= first ? `- **${dateText(day, tell)}** · ${who}${tell('：', ': ')}${step}` : [];
  });
  return {
    said: tell(
      `从截止那天往回排了 ${rows.length} 步，每一步都有人负责。人选是我按成员名单排的，请核对。`,
      `I have counted back from the last day: ${rows.length} steps, each with somebody for it. I took the names from the list of members, so please check them.`,
    ),
    document: [
      section(tell('谁在什么时候做什么', 'Who does what, and when'), ...rows),
      section(
        tell('当天的清单', 'On the day'),
        ...tell(
          [
            '- [ ] 名单和签到表',
            '- [ ] 设备、电源和备用网络',
            '- [ ] 每个环节的联系人和电话',
            '- [ ] 出问题时由谁决定',
          ],
          [
            '- [ ] The list of those who come',
            '- [ ] Devices, power, and a second way into the network',
            '- [ ] Whom to call for each part',
            '- [ ] Who decides when something goes wrong',
          ],
        ),
      ),
    ].join('\n\n'),
  };
}

const RESULTS: Record<string, (given: Given) => Result> = {
  数据分析专家: findings,
  文档写作专家: proposal,
  运营专家: runningOrder,
};

/** What digital staff makes of a task out of what the site knows: the plan, the people and the company's documents. */
export function resultOf(worker: string, given: Given): Result {
  const { task, tell } = given;
  const { title, description, completionCriteria, operationLogs } = task;
  const result = RESULTS[worker]!(given);
  const returned = operationLogs.find(({ action }) => action === 'accept_return')?.reason;
  const open = tell(
    `「${returned}」我没有把握，写在了最后，请你补充。`,
    `I can't settle “${returned}” by myself. It stands at the end, for you to add.`,
  );
  const parts = [
    `# ${title}`,
    description && `> ${description.replaceAll('\n', '\n> ')}`,
    result.document,
    completionCriteria && section(tell('验收时对照', 'To be accepted by'), completionCriteria),
    returned && section(tell('退回时说的', 'Said when it was returned'), returned),
  ];
  return {
    ...result,
    said: [result.said, returned && open].filter(Boolean).join('\n\n'),
    document: parts.filter(Boolean).join('\n\n'),
  };
}
