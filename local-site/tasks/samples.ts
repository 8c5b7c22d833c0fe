import type { TaskFileRef } from '@/contracts/tasks';
import { sampleId } from '../company';
import type { Enterprise } from '../enterprise';
import { attached } from '../files/samples';
import { minutesAgo, workday } from '../moments';
import type { TaskRequests } from './task-requests';
import { communication, logged, type Task } from './task-rules';
import type { Tasks } from './tasks';

const HOUR = 60;

const blocked = (blockedReason: string): Partial<Task> => ({ status: 'blocked', blockedReason });
const completed = (day: number): Partial<Task> => ({ status: 'completed', completedAt: workday(day, '17:20') });
const cancelled = (cancelReason: string): Partial<Task> => ({
  status: 'cancelled',
  cancelledAt: workday(-4, '11:00'),
  cancelReason,
});

/** The title, who gave the task to whom, in how many working days it is due, how far it is. */
const TASKS: [title: string, from: string, to: string, dueIn: number, progress: number, more?: Partial<Task>][] = [
  [
    '准备季度产品评审',
    'lin',
    'lin',
    3,
    40,
    {
      priority: 'high',
      description:
        '评审分三部分：上季度目标的完成情况、关键数据的变化、下季度的重点。\n\n材料控制在十二页以内，演示放在最后。',
      completionCriteria: '材料提前一天发给所有参会人；每个结论都有数据支撑。',
    },
  ],
  ['整理客户访谈结论', 'lin', 'tang', 2, 70, { description: '八位客户，按行业分组。' }],
  ['补齐接口鉴权文档', 'lin', 'chen', -1, 90, { priority: 'high' }],
  ['校对海外版产品手册，并把术语表同步给新加坡团队的同事', 'liang', 'lin', 9, 10],
  ['修复登录页在旧机型上的闪退', 'chen', 'he', 1, 20, { priority: 'high' }],
  ['更新产品路线图', 'qin', 'lin', -3, 60],
  ['确认首页文案', 'song', 'lin', 1, 0, { priority: 'low' }],
  ['申请发布会场地的网络专线', 'wei', 'lin', 4, 30, blocked('会展中心还没有给出机房的联系人。')],
  ['迁移用户反馈数据', 'lin', 'zhou', 2, 50, blocked('旧系统的导出接口被限流了。')],
  ['统计七日留存', 'lin', 'fang', 0, 100, { status: 'pending_acceptance' }],
  ['录制产品演示视频', 'lin', 'song', 1, 100, { status: 'pending_acceptance', priority: 'high' }],
  ['撰写发布会问答手册', 'wei', 'lin', 2, 100, { status: 'pending_acceptance' }],
  ['签收打印样稿', 'lin', 'lin', -2, 100, completed(-2)],
  ['收集各部门的功能需求', 'lin', 'fang', -5, 100, completed(-6)],
  ['预订评审会议室', 'qin', 'lin', -4, 100, completed(-5)],
  ['制作内部培训课件', 'lin', 'tang', -1, 20, cancelled('培训改由人事统一组织。')],
  ['调研周边打印店', 'lin', 'lin', 3, 0, cancelled('印刷厂已经定了。')],
  ['准备演示环境', 'wei', 'chen', 5, 80, { priority: 'high' }],
  ['压测下单接口', 'chen', 'zhou', 1, 35],
  ['回归测试三点二版', 'chen', 'gao', 2, 60],
  ['联系媒体名单上的记者', 'wei', 'liang', 3, 45],
  [
    'Confirm the speakers',
    'amelia',
    'amelia',
    2,
    50,
    {
      priority: 'high',
      description: 'Two customers and one of us, ten minutes each.',
      completionCriteria: 'All three have said yes, and we have their photos.',
    },
  ],
  ['Review the English press release', 'ben', 'amelia', -1, 60],
  ['Send the invitations', 'amelia', 'ben', 1, 80],
  ['Design the name badges', 'amelia', 'priya', 3, 100, { status: 'pending_acceptance' }],
  ['Book rooms for the team', 'amelia', 'amelia', -2, 100, completed(-2)],
  [
    '整理竞品的功能清单',
    'lin',
    'lin',
    6,
    15,
    {
      createdByManager: true,
      projectId: sampleId('project', '官网改版'),
      projectName: '官网改版',
      executorName: '需求分析 AI',
      executionConversationId: sampleId('conversation', '竞品报告'),
    },
  ],
];

/** What there is to see on a task's page, by its title. */
const HISTORIES: Record<string, (task: Task, enterprise: Enterprise) => Partial<Task>> = {
  准备季度产品评审: (task, enterprise) => {
    const [lin, chen] = [enterprise.named('lin'), enterprise.named('chen')];
    const progress = (percent: number, note: string, createdAt: string) => ({
      id: sampleId('progress', note),
      percent,
      note,
      recordedByName: lin.name,
      createdAt,
    });
    return {
      materials: ['首页改版第三稿.svg', '改版排期与分工.xlsx'].map(attached).map(
        ({ fileRecordId, name }, index): TaskFileRef => ({
          id: sampleId('attachment', name),
          fileRecordId,
          name,
          addedByName: enterprise.named('song').name,
          createdAt: minutesAgo((26 - index) * HOUR),
        }),
      ),
      progressRecords: [
        progress(40, '数据部分写完了', minutesAgo(3 * HOUR)),
        progress(15, '提纲已经和秦总对过', minutesAgo(27 * HOUR)),
      ],
      communications: [
        { ...communication(chen, '接口的数据我今晚给你。'), createdAt: minutesAgo(25 * HOUR) },
        { ...communication(lin, '好，按上次的口径就行。'), createdAt: minutesAgo(24 * HOUR) },
      ],
      operationLogs: logged(task, lin, 'edit_core_fields', '将优先级修改为高，更新了任务说明').operationLogs,
    };
  },
};

export function sampleTasks(tasks: Tasks, enterprise: Enterprise) {
  for (const [title, from, to, dueIn, progressPercent, more] of TASKS) {
    const [initiator, assignee] = [enterprise.named(from), enterprise.named(to)];
    const createdAt = workday(Math.min(dueIn, 0) - 5, '09:00');
    const task = tasks.create(initiator, assignee, {
      id: sampleId('task', title),
      title,
      priority: 'medium',
      plannedStartAt: createdAt,
      plannedEndAt: workday(dueIn),
      requiresAcceptance: initiator !== assignee,
      progressPercent,
      createdAt,
      updatedAt: more?.completedAt ?? more?.cancelledAt ?? workday(-1, '15:00'),
      ...more,
    });
    Object.assign(task, HISTORIES[title]?.(task, enterprise));
  }
}

const REQUESTS: [title: string, from: string, to: string, dueIn: number, ago: number, feedback?: string][] = [
  ['确认发布会演示流程', 'wei', 'lin', 5, 6 * HOUR],
  ['评估新版首页的埋点', 'lin', 'fang', 4, 20 * HOUR],
  ['补充接口的错误码说明', 'lin', 'zhou', 2, 30 * HOUR, '错误码下周才定稿，截止时间能往后挪三天吗？'],
  ['Approve the guest list', 'ben', 'amelia', 2, 5 * HOUR],
  ['翻译新闻稿', 'liang', 'lin', 3, 50 * HOUR, '中文稿还没有定，定了再发给我。'],
];

export function sampleRequests(requests: TaskRequests, enterprise: Enterprise) {
  for (const [title, from, to, dueIn, ago, feedback] of REQUESTS) {
    const assignee = enterprise.named(to);
    const createdAt = minutesAgo(ago);
    requests.send(enterprise.named(from), assignee, {
      id: sampleId('task_request', title),
      title,
      priority: 'medium',
      plannedStartAt: createdAt,
      plannedEndAt: workday(dueIn),
      requiresAcceptance: true,
      createdAt,
      ...(feedback && {
        status: 'feedback_pending_initiator',
        communications: [{ ...communication(assignee, feedback), createdAt: minutesAgo(ago - HOUR) }],
      }),
    });
  }
}
