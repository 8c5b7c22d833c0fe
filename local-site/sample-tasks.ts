import type { TaskDto } from '@/contracts/tasks';
import type { Person } from './enterprise';

const DAY_MS = 86_400_000;

/** The title, who gave the task to whom, when it is due, how far it is. */
const TASKS: [title: string, from: string, to: string, dueInDays: number, progress: number][] = [
  ['准备季度产品评审', 'lin', 'lin', 3, 40],
  ['确认发布会演示流程', 'wei', 'lin', 5, 0],
  ['整理客户访谈结论', 'lin', 'tang', 2, 70],
  ['补齐接口鉴权文档', 'lin', 'chen', -1, 90],
  ['校对海外版产品手册，并把术语表同步给新加坡团队的同事', 'amelia', 'lin', 9, 10],
  ['修复登录页在旧机型上的闪退', 'chen', 'he', 1, 20],
];

export function sampleTasks(people: Person[], idOf: (count: number) => string): TaskDto[] {
  const byKey = (key: string) => people.find(({ email }) => email.startsWith(`${key}@`))!;
  const inDays = (days: number) => new Date(Date.now() + days * DAY_MS).toISOString();
  return TASKS.map(([title, from, to, dueInDays, progressPercent], index) => ({
    id: idOf(index + 1),
    title,
    description: null,
    completionCriteria: null,
    priority: 'medium',
    status: 'in_progress',
    revision: 1,
    plannedStartAt: inDays(-7),
    plannedEndAt: inDays(dueInDays),
    requiresAcceptance: from !== to,
    progressPercent,
    blockedReason: null,
    initiatorId: byKey(from).id,
    initiatorName: byKey(from).name,
    assigneeId: byKey(to).id,
    assigneeName: byKey(to).name,
    overdue: dueInDays < 0,
    relation: 'none',
    sourceConversationId: null,
    completedAt: null,
    cancelledAt: null,
    cancelReason: null,
    createdAt: inDays(-7),
    updatedAt: inDays(-1),
  }));
}
