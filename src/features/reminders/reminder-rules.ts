import { REMINDER_COPY, type ReminderDto } from '@/contracts/reminders';
import type { LinkTarget } from '@/core/links/link-map';
import { ownParams } from '@/features/work/days/written-times';
import { clock, sameDay, shortTime } from '@/i18n/date-texts';

/** The kinds of reminder that people tell apart; pass the labels through `t`. */
export const REMINDER_TYPE_LABELS = {
  task: '任务',
  report: '汇报',
  meeting: '会议',
  schedule: '日程',
  automation: '自动化',
  app: '应用',
  skill: '技能',
} as const;

export type ReminderType = keyof typeof REMINDER_TYPE_LABELS;

const isReminderType = (key: string): key is ReminderType => Object.hasOwn(REMINDER_TYPE_LABELS, key);

export function reminderType(templateKey: string): ReminderType {
  const [start = ''] = templateKey.split('_');
  return isReminderType(start) ? start : 'task';
}

type Params = ReminderDto['params'];

const textOf = (value: unknown): string => (typeof value === 'string' ? value : '');

/** The enterprise app that a notification comes from, or nothing. */
export const reminderAppName = ({ templateKey, params }: Pick<ReminderDto, 'templateKey' | 'params'>): string =>
  reminderType(templateKey) === 'app' ? textOf(params.appName) : '';

/** Whether an automation waits for an answer. */
export const needsInput = ({ templateKey }: Pick<ReminderDto, 'templateKey'>): boolean =>
  templateKey === 'automation_need_input';

/** Where a tap leads: also to a list of the app, or nowhere on a phone, as for a report. */
export type ReminderDestination = LinkTarget | { kind: 'chats' } | { kind: 'tasks' } | { kind: 'report' };

export function reminderDestination(reminder: Omit<ReminderDto, 'id' | 'readAt' | 'createdAt'>): ReminderDestination {
  const { kind, params, objectType, objectId } = reminder;
  const messageId = textOf(params.messageId);
  const conversationId = textOf(params.conversationId);

  // A flow's own object type says what it works on, not where it is.
  if (kind === 'flow') {
    const projectId = objectId ?? textOf(params.projectId);
    return projectId ? { kind: 'project', id: projectId, messageId } : { kind: 'projects' };
  }
  if (objectType === 'automation') {
    return conversationId ? { kind: 'conversation', id: conversationId, messageId } : { kind: 'chats' };
  }
  if (objectType === 'meeting' && objectId) return { kind: 'meeting', id: objectId };
  if (objectType === 'schedule' && objectId) return { kind: 'schedule', id: objectId };
  if (objectType === 'report') return { kind: 'report' };
  if (objectType === 'app') return appPage(params);
  if (kind === 'skill' || objectType === 'skill_submission') return { kind: 'web-only' };
  return objectId ? { kind: 'task', id: objectId } : { kind: 'tasks' };
}

function appPage({ appKey, route }: Params): ReminderDestination {
  const key = textOf(appKey);
  return key ? { kind: 'app', key, route: textOf(route) } : { kind: 'web-only' };
}

/** The reminder's texts; one that this version does not know goes by its key. */
export function reminderCopy(
  { templateKey, params, createdAt }: Pick<ReminderDto, 'templateKey' | 'params' | 'createdAt'>,
  translate: (text: string) => string,
): { title: string; preview: string } {
  const copy = REMINDER_COPY[templateKey]?.(ownParams(params, createdAt));
  if (!copy) return { title: templateKey, preview: '' };
  return { title: translate(copy.title), preview: translate(copy.preview) };
}

/** The clock today, on any other day the date with it. */
export const reminderTime = (createdAt: string, now = new Date()): string =>
  sameDay(new Date(createdAt), now) ? clock(createdAt) : shortTime(createdAt, now);

export const unreadOf = (reminders: readonly ReminderDto[] = []): ReminderDto[] =>
  reminders.filter(({ readAt }) => !readAt);

/** Null stands for all of them. */
export const markReadLocally = (reminders: ReminderDto[], ids: readonly string[], readAt: string) =>
  reminders.map((reminder) => (reminder.readAt || !ids.includes(reminder.id) ? reminder : { ...reminder, readAt }));

/** The list with a new reminder on top. */
export const withReminder = (reminders: readonly ReminderDto[] = [], added: ReminderDto): ReminderDto[] => [
  added,
  ...reminders.filter(({ id }) => id !== added.id),
];
