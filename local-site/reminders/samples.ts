import { sampleId } from '../company';
import type { Person } from '../enterprise';
import { minutesAgo } from '../moments';
import type { Reminders } from './reminders';

const HOUR = 60;
const DAY = 24 * HOUR;

type Sample = {
  kind: string;
  templateKey?: string;
  params: Record<string, unknown>;
  object?: [type: string, name?: string];
  /** In minutes. */
  ago: number;
  read?: boolean;
};

/** What the person is reminded of, the newest first. */
const SAMPLES: Sample[] = [
  {
    kind: 'meeting_starting_soon',
    params: { title: '发布会彩排', minutes: 15 },
    object: ['meeting', '发布会彩排'],
    ago: 6,
  },
  {
    kind: 'automation',
    templateKey: 'automation_need_input',
    params: {
      name: '行业简讯',
      question: '今天的海外媒体也要收进简讯吗？',
      conversationId: sampleId('conversation', '行业简讯'),
    },
    object: ['automation', '行业简讯'],
    ago: 48,
  },
  { kind: 'report_due', params: { periodLabel: '周报' }, object: ['report'], ago: 2 * HOUR },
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
    ago: 3 * HOUR,
  },
  {
    kind: 'tasks_overdue',
    templateKey: 'tasks_overdue_daily',
    params: { count: 1 },
    object: ['task'],
    ago: 5 * HOUR,
  },
  {
    kind: 'tasks_overdue',
    templateKey: 'tasks_overdue_next_day',
    params: { count: 1 },
    object: ['task', '更新产品路线图'],
    ago: 2 * DAY,
    read: true,
  },
  {
    kind: 'schedule_starting_soon',
    params: { title: '与设计团队对稿', minutes: 30 },
    object: ['schedule', '与设计团队对稿'],
    ago: 3 * DAY,
    read: true,
  },
  {
    kind: 'skill',
    templateKey: 'skill_submission_approved',
    params: { name: '竞品速览' },
    object: ['skill_submission'],
    ago: 6 * DAY,
    read: true,
  },
];

export function sampleReminders(reminders: Reminders, owner: Person) {
  for (const { kind, templateKey = kind, params, object, ago, read } of SAMPLES.toReversed()) {
    const createdAt = minutesAgo(ago);
    const [objectType = null, name] = object ?? [];
    const objectId = objectType && name ? sampleId(objectType, name) : null;
    const readAt = read ? createdAt : null;
    reminders.add(owner.id, { kind, templateKey, params, objectType, objectId, createdAt, readAt });
  }
}
