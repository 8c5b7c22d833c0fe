import { WELCOME_MESSAGE } from '@/contracts/chat-texts';
import type { ConversationDto } from '@/contracts/conversations';
import { DAYS, PEOPLE, sampleId } from '../company';
import type { Enterprise } from '../enterprise';
import { attached } from '../files/samples';
import { dateInWords, minutesAgo, now, weekdayInWords, workday } from '../moments';
import type { Talks } from './talks';

/** A message: who wrote it ("assistant", "site" or the start of a person's address), its text or whole content, its age. */
type Line = [from: string, content: string | Record<string, unknown>, minutesAgo: number];

type SampleTalk = {
  type: ConversationDto['type'];
  title?: string;
  /** The starts of the members' addresses; the first one owns a group and the assistant that answers. */
  members: string;
  lines: Line[];
  /** How many of the last messages a member hasn't read; everybody else has read all. */
  unread?: Record<string, number>;
  pinnedBy?: string;
  archivedBy?: string;
  dissolved?: boolean;
  /** The names of the automation that writes here, and of the task that the work is for. */
  automation?: string;
  task?: string;
  active?: boolean;
};

const HOUR = 60;
const DAY = 24 * HOUR;

/** Shows an object of another family in the chat. */
const cardOf = (objectType: string, name: string) => ({
  objectType,
  objectId: sampleId(objectType, name),
  title: name,
  text: name,
});

/** What the site tells somebody of an approval. */
const toldOf = (templateKey: string, title: string, params: Record<string, string>) => ({
  templateKey,
  params: { title, ...params },
  objectType: 'approval',
  objectId: sampleId('approval', title),
});

const withAssistant = ([key]: (typeof PEOPLE)[number]): SampleTalk => {
  const welcome: Line = ['assistant', { text: WELCOME_MESSAGE, welcome: true }, 60 * DAY];
  return { type: 'assistant', members: key, lines: [welcome, ...(TOLD[key] ?? [])] };
};

const TOLD: Record<string, Line[]> = {
  lin: [
    ['site', toldOf('approval_submitted', '用户访谈礼品报销', { applicantName: '唐佳怡' }), 26 * HOUR],
    ['lin', `${weekdayInWords(workday(1))}下午三点提醒我和人事沟通校招需求`, 6 * HOUR],
    [
      'assistant',
      `好的，已记入日程：${weekdayInWords(workday(1))} 15:00 与人事沟通校招需求。要不要列出还没完成的任务？`,
      6 * HOUR - 1,
    ],
    ['site', toldOf('approval_submitted', '方明哲的年假', { applicantName: '方明哲' }), 5 * HOUR],
  ],
  amelia: [
    ['amelia', 'Remind me to call the venue before the walk-through', 6 * HOUR],
    [
      'assistant',
      "It's in your calendar, an hour before you meet there. Shall I list what is still open?",
      6 * HOUR - 1,
    ],
  ],
  wei: [['site', toldOf('approval_transferred', '采购演示用平板电脑', { actorName: '秦川' }), 2 * DAY - 3 * HOUR]],
};

const direct: SampleTalk[] = [
  {
    type: 'direct',
    members: 'lin chen',
    lines: [
      ['lin', `志远，${weekdayInWords(DAYS.review)}评审前接口文档能出来吗？`, DAY + 3 * HOUR],
      ['chen', '可以，今晚先发你一版。', DAY + 2 * HOUR],
      ['chen', '接口文档放到知识库了，鉴权那一节改动比较大，麻烦先看一下。', 34],
    ],
    unread: { lin: 1 },
  },
  {
    type: 'direct',
    members: 'lin wei',
    lines: [
      ['wei', `发布会的场地定在${dateInWords(DAYS.launch)}，下午两点开始。`, 7 * HOUR],
      ['wei', { text: '', attachments: [attached('发布会场地.jpg')] }, 7 * HOUR - 1],
      ['lin', '收到，我把产品演示压到十五分钟以内。', 6 * HOUR],
      ['wei', cardOf('task_request', '确认发布会演示流程'), 6 * HOUR - 4],
    ],
    pinnedBy: 'lin',
  },
  {
    type: 'direct',
    members: 'lin song',
    lines: [
      [
        'song',
        { text: '新版首页补了空状态，你看看这样顺不顺？', attachments: [attached('新版首页演示.mp4')] },
        3 * HOUR + 5,
      ],
      ['song', '另外按钮的文案我想改短一点。', 3 * HOUR],
    ],
    unread: { lin: 2 },
  },
  {
    type: 'direct',
    members: 'lin amelia',
    lines: [
      ['amelia', cardOf('meeting', 'Launch call with Singapore'), 28 * HOUR],
      ['amelia', 'Could you share the launch plan before Friday? The Singapore team is asking.', DAY + HOUR],
    ],
  },
  {
    type: 'direct',
    members: 'lin xu',
    lines: [
      ['lin', '客户反馈的三个问题都排进下个版本了。', 2 * DAY + HOUR],
      ['xu', { sticker: { pack: 'axiu', id: 'got-it' }, text: '[表情] 收到！' }, 2 * DAY],
    ],
  },
  {
    type: 'direct',
    members: 'lin zhou',
    lines: [['lin', cardOf('task_request', '补充接口的错误码说明'), 30 * HOUR]],
  },
  {
    type: 'direct',
    members: 'lin liang',
    lines: [['liang', cardOf('task_request', '翻译新闻稿'), 50 * HOUR]],
  },
  {
    type: 'direct',
    members: 'amelia ben',
    lines: [
      ['ben', 'The hall at the marina is free on the day of the launch. Shall I book it?', 9 * HOUR],
      ['amelia', 'Yes please, for the whole afternoon.', 8 * HOUR],
      ['ben', cardOf('task_request', 'Approve the guest list'), 5 * HOUR],
      ['ben', 'Booked! The contract is on its way to you.', 25],
    ],
    unread: { amelia: 1 },
  },
  {
    type: 'direct',
    members: 'amelia priya',
    lines: [
      ['priya', cardOf('meeting', 'Poster review'), 7 * HOUR],
      ['priya', 'I made the headline shorter, it reads much better on a phone now.', 2 * HOUR],
      ['amelia', 'Lovely, let us keep it.', 2 * HOUR - 4],
    ],
  },
  {
    type: 'direct',
    members: 'lin fang',
    lines: [['lin', cardOf('task_request', '评估新版首页的埋点'), 20 * HOUR]],
  },
  {
    type: 'direct',
    members: 'lin shen',
    lines: [['shen', '交接文档都放在共享盘里了，后面有问题可以找诗雅。', 20 * DAY]],
  },
  {
    type: 'direct',
    members: 'lin gao',
    lines: [['gao', '回归测试全部通过，可以发版。', 9 * DAY]],
    archivedBy: 'lin',
  },
  {
    type: 'direct',
    members: 'chen wei',
    lines: [['wei', '官网的埋点能在发布会前上线吗？', 2 * HOUR]],
    unread: { chen: 1 },
  },
  {
    type: 'direct',
    members: 'chen zhou',
    lines: [['zhou', '数据库迁移脚本跑完了，没有报错。', 4 * HOUR]],
  },
];

const groups: SampleTalk[] = [
  {
    type: 'group',
    title: '新品发布会',
    members: 'lin chen wei song liang xu',
    lines: [
      ['wei', { text: '', attachments: [attached('发布会演示流程.pdf'), attached('发布会报名页.html')] }, 3 * HOUR],
      [
        'wei',
        { text: '主视觉终稿出来了，大家今天下班前确认一下。', attachments: [attached('主视觉终稿.jpg')] },
        2 * HOUR,
      ],
      ['liang', '我这边没问题，印刷厂明早开机。', HOUR + 40],
      ['song', '第二屏的标题再大一号会更稳。', HOUR + 10],
      ['chen', '演示环境准备好了，随时可以彩排。', 12],
    ],
    unread: { lin: 3, wei: 1 },
  },
  {
    type: 'group',
    title: '官网改版',
    members: 'song lin he fang',
    lines: [
      [
        'song',
        { text: '首页第三稿和排期都在这里，大家看看。', attachments: [attached('首页改版第三稿.svg')] },
        DAY + 7 * HOUR,
      ],
      ['song', { text: '', attachments: [attached('改版排期与分工.xlsx')] }, DAY + 7 * HOUR - 1],
      ['he', '导航栏的动效在低端机上有点卡，我换了一种写法。', DAY + 5 * HOUR],
      ['fang', '改版后注册转化率涨了 2.3%，数据放在周报里。', DAY + 4 * HOUR],
    ],
  },
  {
    type: 'group',
    title: 'Hong Kong team',
    members: 'amelia ben priya',
    lines: [
      ['ben', '64 guests have accepted so far, nine of them from the press.', 3 * HOUR],
      [
        'amelia',
        { text: 'Great! This is the plan for the day.', attachments: [attached('Launch plan.md')] },
        HOUR + 20,
      ],
      ['priya', 'Perfect. I print the badges on the day before.', 40],
    ],
    unread: { amelia: 1 },
  },
  {
    type: 'group',
    title: '周五羽毛球群',
    members: 'gao lin chen zhou tang',
    lines: [['tang', '老地方，晚上七点，我带了新球。', 3 * DAY]],
  },
  {
    type: 'group',
    title: '年会筹备',
    members: 'liang lin wei xu shen',
    lines: [['liang', '年会圆满结束，感谢各位！', 40 * DAY]],
    dissolved: true,
  },
];

const work: SampleTalk[] = [
  {
    type: 'work',
    title: '竞品报告',
    members: 'lin',
    lines: [
      ['lin', '把这五家竞品的定价和主要功能整理成一张表', 55],
      [
        'assistant',
        {
          text: '**已整理完成**：五家竞品的定价与功能对比见附件，其中两家上月调整了价格。',
          attachments: [attached('竞品对比分析.md')],
        },
        50,
      ],
    ],
    unread: { lin: 1 },
    task: '准备季度产品评审',
  },
  {
    type: 'work',
    title: '用户访谈提纲',
    members: 'lin',
    lines: [
      ['lin', '起草一份面向新用户的访谈提纲', DAY + 2 * HOUR],
      ['assistant', '提纲分为三部分，共十二个问题。需要我直接约访谈时间吗？', DAY + 2 * HOUR - 2],
    ],
  },
  {
    type: 'work',
    title: '留存分析',
    members: 'lin',
    lines: [
      ['lin', '分析上个月新用户的七日留存', 20],
      ['assistant', '正在读取上个月的留存数据，预计还需要几分钟。', 19],
    ],
    active: true,
  },
  {
    type: 'work',
    title: '年中总结初稿',
    members: 'lin',
    lines: [['assistant', '初稿已按部门模板排好，共 1800 字。', 45 * DAY]],
  },
  {
    type: 'work',
    title: '翻译产品手册',
    members: 'lin',
    lines: [['assistant', '英文版手册已生成，术语表附在最后一页。', 70 * DAY]],
  },
  {
    type: 'work',
    title: '行业简讯',
    members: 'lin',
    automation: '行业简讯',
    lines: [
      ['assistant', '今日要闻三条：协同办公市场报告发布；两家同行完成融资；新的数据合规指引征求意见。', 4 * HOUR],
    ],
    unread: { lin: 1 },
  },
  {
    type: 'work',
    title: 'Guest survey',
    members: 'amelia',
    lines: [
      ['amelia', 'Sum up what our guests said last year', 4 * HOUR],
      [
        'assistant',
        'Three things came up most:\n\n1. **Shorter talks**, at most 15 minutes\n2. More time to try the product\n3. A quiet corner for calls',
        4 * HOUR - 3,
      ],
    ],
  },
  {
    type: 'work',
    title: '接口性能排查',
    members: 'chen',
    lines: [['assistant', '最慢的三个接口都缺少索引，建议的语句已写在附件里。', 6 * HOUR]],
    unread: { chen: 1 },
  },
];

/** Who talks with whom, and what was said before anybody signed in. */
export function sampleTalks(talks: Talks, enterprise: Enterprise) {
  for (const sample of [...PEOPLE.map(withAssistant), ...direct, ...groups, ...work]) {
    addTalk(talks, enterprise, sample);
  }
}

/** A conversation's sample id goes by its title; one without goes by its members, as "lin wei". */
function addTalk(talks: Talks, enterprise: Enterprise, sample: SampleTalk) {
  const members = sample.members.split(' ').map((key) => enterprise.named(key));
  const owner = members[0]!;
  const { type, title = null, active = false, automation, task } = sample;
  const talk = talks.open(
    {
      id: sampleId('conversation', title ?? sample.members),
      type,
      title,
      active,
      automationId: automation ? sampleId('automation', automation) : null,
      linkedTask: task ? { id: sampleId('task', task), title: task } : null,
      ownerId: type === 'group' ? owner.id : null,
    },
    members.map((member) => member.id),
  );

  const senderOf = (from: string) => {
    if (from === 'site') return { senderType: 'system', senderId: null } as const;
    if (from === 'assistant') return { senderType: 'assistant', senderId: owner.assistantId } as const;
    return { senderType: 'user', senderId: enterprise.named(from).id } as const;
  };
  for (const [from, content, age] of sample.lines) {
    const said = typeof content === 'string' ? { text: content } : content;
    const kind = from === 'site' ? 'receipt' : 'objectId' in said ? 'card' : 'text';
    talks.append(talk, { ...senderOf(from), kind, content: said, createdAt: minutesAgo(age) });
  }
  if (sample.dissolved) talk.dissolvedAt = now();

  const last = talk.messages.length;
  for (const key of sample.members.split(' ')) {
    const { id } = enterprise.named(key);
    talks.read(talk, id, last - (sample.unread?.[key] ?? 0));
    if (sample.pinnedBy === key) talks.place(talk, id, { pinned: true });
    if (sample.archivedBy === key) talks.place(talk, id, { archived: true });
  }
}
