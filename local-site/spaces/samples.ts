import type { Talks } from '../chats/talks';
import { DAYS, sampleId } from '../company';
import type { Enterprise, Person } from '../enterprise';
import { dayOf, minutesAgo, workday } from '../moments';
import type { Tasks } from '../tasks/tasks';
import { endOfPlan, MANAGER, type Space, type Stage } from './space';
import type { Spaces } from './spaces';

const HOUR = 60;

const SPACES: [name: string, owner: string, members: string, more: Partial<Space>][] = [
  [
    '官网改版',
    'song',
    'lin he fang liang',
    {
      description: '新首页让第一次来的人在一分钟内明白我们做什么，并且愿意注册。',
      brief:
        '## 目标\n\n注册转化率从 4.5% 提高到 **7%**。\n\n## 范围\n\n- 首页、价格页和注册流程\n- 不包括帮助中心\n\n## 约束\n\n发布会之前上线，老链接都要能打开。',
      plannedEndAt: endOfPlan(dayOf(workday(6))),
      coverSeed: 1,
      updatedAt: minutesAgo(2 * HOUR),
    },
  ],
  [
    '新品发布会',
    'wei',
    'lin chen liang tang xu',
    { description: '把新一代办公助理介绍给客户和媒体。', plannedEndAt: endOfPlan(dayOf(DAYS.launch)), coverSeed: 2 },
  ],
  [
    'Singapore launch',
    'amelia',
    'ben priya',
    {
      description: 'Customers and the press see the new assistant for the first time.',
      brief:
        '## Goal\n\nSixty guests try the product, and **ten** book a demo.\n\n## Scope\n\n- One afternoon at the marina\n- No online stream',
      plannedEndAt: endOfPlan(dayOf(workday(7))),
      coverSeed: 4,
    },
  ],
  [
    '第三季度客户访谈',
    'lin',
    'tang fang',
    { description: '八位客户，四个行业。', status: 'archived', coverSeed: 3, updatedAt: minutesAgo(900 * HOUR) },
  ],
];

type SampleTask = [title: string, assignee: string, dueIn: number, progress: number, executorName?: string];

type Plan = {
  /** Each stage with the tasks that were made, and those that are still planned. */
  stages: [name: string, goal: string, more: Partial<Stage>, tasks: SampleTask[], planned?: string[]][];
  /** Who carries out what is planned. */
  next: string;
  /** What was said; everybody has read it. */
  lines: [from: string, text: string, minutesAgo: number][];
};

const PLANS: Record<string, Plan> = {
  官网改版: {
    stages: [
      [
        '梳理内容',
        '决定留下什么、删掉什么。',
        { gate: 'none', status: 'done', startedAt: workday(-20), completedAt: workday(-12) },
        [
          ['盘点现有页面', 'fang', -15, 100, '数据分析专家'],
          ['确定新的栏目', 'song', -13, 100],
        ],
      ],
      [
        '设计与开发',
        '三个页面都能在手机上用。',
        { gate: 'owner_confirm', status: 'active', startedAt: workday(-12) },
        [
          ['设计注册流程', 'song', -1, 80],
          ['开发新首页', 'he', 2, 65],
          ['撰写产品介绍文案', 'liang', 3, 40, '文档写作专家'],
        ],
      ],
      ['上线', '', { gate: 'owner_confirm', status: 'pending' }, [], ['迁移旧链接', '上线检查']],
    ],
    next: 'he',
    lines: [
      [
        'manager',
        '新首页的代码已经可以在测试环境看了。**设计注册流程**比计划晚一天，宋雨桐，需要我调整后面的安排吗？',
        190,
      ],
      ['song', '不用，今天下班前能交。', 182],
      ['manager', '好的，后面的日期先不动。', 181],
      ['lin', '价格页的文案定稿后先发给我看一眼。', 125],
    ],
  },
  'Singapore launch': {
    stages: [
      [
        'Prepare',
        'A hall, a date and a list of guests.',
        { gate: 'none', status: 'done', startedAt: workday(-15), completedAt: workday(-8) },
        [
          ['Find a hall', 'ben', -10, 100],
          ['Choose the guests', 'amelia', -9, 100],
        ],
      ],
      [
        'Invite',
        'Sixty people say yes.',
        { gate: 'owner_confirm', status: 'active', startedAt: workday(-8) },
        [
          ['Draw the poster', 'priya', 1, 85],
          ['Call the newspapers', 'ben', 2, 40],
        ],
      ],
      ['On stage', '', { gate: 'owner_confirm', status: 'pending' }, [], ['Rehearse the demo', 'Set up the hall']],
    ],
    next: 'priya',
    lines: [
      [
        'manager',
        '64 guests have said yes, so **Invite** has reached its goal. The poster is the next thing to finish.',
        150,
      ],
      ['priya', 'You have it tonight.', 140],
    ],
  },
};

export function sampleSpaces(spaces: Spaces, talks: Talks, tasks: Tasks, enterprise: Enterprise) {
  for (const [name, owner, members, more] of SPACES) {
    const people = members.split(' ').map((key) => enterprise.named(key));
    const space = spaces.open(
      { ...more, name, id: sampleId('project', name) },
      enterprise.named(owner),
      people.map(({ id }) => id),
    );
    const lin = enterprise.named('lin');
    if (people.includes(lin)) space.roles.set(lin.id, 'admin');
    const plan = PLANS[name];
    if (plan) samplePlan(space, plan, { talks, tasks, enterprise });
  }
}

type Parts = { talks: Talks; tasks: Tasks; enterprise: Enterprise };

function samplePlan(space: Space, { stages, next, lines }: Plan, { talks, tasks, enterprise }: Parts) {
  const { talk } = space;
  for (const [from, text, age] of lines) {
    const person = { senderType: 'user', senderId: from === 'manager' ? null : enterprise.named(from).id } as const;
    const sender = from === 'manager' ? MANAGER : person;
    talks.append(talk, { ...sender, content: { text }, createdAt: minutesAgo(age) });
  }
  for (const id of space.roles.keys()) talks.read(talk, id, lines.length);
  space.stages = stages.map(([name, goal, more, made, planned = []], position) => {
    const id = sampleId('stage', name);
    for (const task of made) sampleTask(space, id, task, tasks, enterprise);
    const later = planned.map((title) => plannedTask(title, enterprise.named(next)));
    const stage = { id, position, name, goal, startedAt: null, completedAt: null, series: [], planned: later };
    return { gate: 'none', status: 'pending', ...stage, ...more };
  });
}

function sampleTask(
  { id: projectId, name: projectName, ownerId }: Space,
  stageId: string,
  [title, assignee, dueIn, progressPercent, executorName]: SampleTask,
  tasks: Tasks,
  enterprise: Enterprise,
) {
  const isDone = progressPercent === 100;
  tasks.create(enterprise.personOf(ownerId), enterprise.named(assignee), {
    id: sampleId('task', title),
    title,
    priority: 'medium',
    plannedStartAt: workday(dueIn - 5, '09:00'),
    plannedEndAt: workday(dueIn),
    progressPercent,
    ...(isDone && { status: 'completed', completedAt: workday(dueIn, '17:00') }),
    executorName: executorName ?? null,
    createdByManager: true,
    projectId,
    projectName,
    stageId,
    updatedAt: workday(Math.min(dueIn, -1), '16:00'),
  });
}

const plannedTask = (title: string, { id: ownerEmployeeId, name: ownerName }: Person) => {
  const staff = { executorName: null, executorDigitalEmployeeId: null, humanReview: false };
  const plan = { spec: '', acceptance: '', priority: 'medium', dueInDays: 3, repeat: null } as const;
  return { title, ownerName, ownerEmployeeId, ...staff, ...plan };
};
