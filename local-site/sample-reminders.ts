import type { Enterprise } from './enterprise';
import type { Reminders } from './reminders';
import type { Talks } from './talks';

const HOUR = 60;
const DAY = 24 * HOUR;

type Sample = {
  kind: string;
  templateKey?: string;
  params: Record<string, unknown>;
  object?: [type: string, id?: string];
  minutesAgo: number;
  read?: boolean;
};

/** The newest first. */
function samplesFor(conversationId: string | undefined, taskId: string | undefined): Sample[] {
  return [
    {
      kind: 'meeting_starting_soon',
      params: { title: '发布会彩排', minutes: 15 },
      object: ['meeting', '00000012-0000-4000-8000-000000000001'],
      minutesAgo: 6,
    },
    {
      kind: 'automation',
      templateKey: 'automation_need_input',
      params: { name: '行业简讯', question: '今天的海外媒体也要收进简讯吗？', conversationId },
      object: ['automation', '00000007-0000-4000-8000-000000000001'],
      minutesAgo: 48,
    },
    { kind: 'report_due', params: { periodLabel: '周报' }, object: ['report'], minutesAgo: 2 * HOUR },
    {
      kind: 'app',
      templateKey: 'app_notification',
      params: {
        appName: '费用报销',
        appKey: 'expense',
        title: '报销单已通过',
        body: '差旅费 1,280 元将在三个工作日内到账。',
        route: '/claims/128',
      },
      object: ['app'],
      minutesAgo: 3 * HOUR,
    },
    {
      kind: 'tasks_overdue',
      templateKey: 'tasks_overdue_daily',
      params: { count: 1 },
      object: ['task'],
      minutesAgo: 5 * HOUR,
    },
    {
      kind: 'tasks_overdue',
      templateKey: 'tasks_overdue_next_day',
      params: { count: 1 },
      object: ['task', taskId],
      minutesAgo: 2 * DAY,
      read: true,
    },
    {
      kind: 'schedule_starting_soon',
      params: { title: '与设计团队对稿', minutes: 30 },
      object: ['schedule', '00000013-0000-4000-8000-000000000001'],
      minutesAgo: 3 * DAY,
      read: true,
    },
    {
      kind: 'skill',
      templateKey: 'skill_submission_approved',
      params: { name: '竞品速览' },
      object: ['skill_submission'],
      minutesAgo: 6 * DAY,
      read: true,
    },
  ];
}

/** What the first person is reminded of. */
export function sampleReminders(reminders: Reminders, talks: Talks, { people, tasks }: Enterprise) {
  const owner = people[0]!;
  const automated = talks.of(owner.id).find(({ automationId }) => automationId);
  const task = tasks.find(({ assigneeId }) => assigneeId === owner.id);
  for (const { kind, templateKey = kind, params, object, minutesAgo, read } of samplesFor(
    automated?.id,
    task?.id,
  ).reverse()) {
    const createdAt = new Date(Date.now() - minutesAgo * 60_000).toISOString();
    const [objectType = null, objectId = null] = object ?? [];
    reminders.add(owner.id, {
      kind,
      templateKey,
      params,
      objectType,
      objectId,
      createdAt,
      readAt: read ? createdAt : null,
    });
  }
}
