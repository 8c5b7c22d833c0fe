import type { TaskDto } from '@/contracts/tasks';
import { sampleId } from '../company';
import type { Enterprise } from '../enterprise';
import { workday } from '../moments';

/** The title, who gave the task to whom, in how many working days it is due, how far it is. */
const TASKS: [title: string, from: string, to: string, dueIn: number, progress: number][] = [
  ['准备季度产品评审', 'lin', 'lin', 3, 40],
  ['确认发布会演示流程', 'wei', 'lin', 5, 0],
  ['整理客户访谈结论', 'lin', 'tang', 2, 70],
  ['补齐接口鉴权文档', 'lin', 'chen', -1, 90],
  ['校对海外版产品手册，并把术语表同步给新加坡团队的同事', 'amelia', 'lin', 9, 10],
  ['修复登录页在旧机型上的闪退', 'chen', 'he', 1, 20],
  ['更新产品路线图', 'qin', 'lin', -3, 60],
];

export const sampleTasks = (enterprise: Enterprise): TaskDto[] =>
  TASKS.map(([title, from, to, dueIn, progressPercent]) => {
    const [initiator, assignee] = [enterprise.named(from), enterprise.named(to)];
    return {
      id: sampleId('task', title),
      title,
      description: null,
      completionCriteria: null,
      priority: 'medium',
      status: 'in_progress',
      revision: 1,
      plannedStartAt: workday(-5, '09:00'),
      plannedEndAt: workday(dueIn),
      requiresAcceptance: initiator !== assignee,
      progressPercent,
      blockedReason: null,
      initiatorId: initiator.id,
      initiatorName: initiator.name,
      assigneeId: assignee.id,
      assigneeName: assignee.name,
      overdue: dueIn < 0,
      relation: 'none',
      sourceConversationId: null,
      completedAt: null,
      cancelledAt: null,
      cancelReason: null,
      createdAt: workday(-5, '09:00'),
      updatedAt: workday(-1),
    };
  });
