import type { EnterpriseApp } from '@/contracts/apps';
import {
  DAILY_REPORT_OPTIONS,
  MONTHLY_REPORT_OPTIONS,
  OVERDUE_TIME_OPTIONS,
  REPORT_REMINDER_OFF,
  type ReminderPrefs,
  WEEKLY_REPORT_OPTIONS,
} from '@/contracts/preferences';

// Every text here is a key for `t`.

/** Minutes before a schedule item or a meeting. */
export const LEAD_LABELS: Record<number, string> = {
  0: '不提醒',
  5: '提前 5 分钟',
  10: '提前 10 分钟',
  15: '提前 15 分钟',
  30: '提前 30 分钟',
  60: '提前 1 小时',
  1440: '提前 1 天',
};

/** 5 and 10 minutes have labels, since they may be stored, but are not offered. */
export const LEAD_CHOICES = [30, 15, 60, 1440, 0] as const;

/** Days before a task is due. */
export const TASK_BEFORE_CHOICES = [
  { value: 1, label: '提前 1 天' },
  { value: 2, label: '提前 2 天' },
  { value: 3, label: '提前 3 天' },
  { value: 0, label: '不提醒' },
] as const;

export const OVERDUE_CHOICES = [
  { value: 'daily', label: '逾期后每天提醒' },
  { value: 'next_day', label: '逾期次日提醒' },
  { value: 'off', label: '不提醒' },
] as const;

/** A choice whose label names a time: `t(key, params)`. */
export type TimeChoice<T extends string = string> = { value: T; key: string; params?: { time: string } };

type OverdueMode = ReminderPrefs['taskAfterOverdue'];

const atTimes = <T extends string>(times: readonly T[], key: string): TimeChoice<T>[] =>
  times.map((time) => ({ value: time, key, params: { time } }));

const off: TimeChoice<typeof REPORT_REMINDER_OFF> = { value: REPORT_REMINDER_OFF, key: '不提醒' };

export const overdueTimeChoices = (mode: OverdueMode) =>
  atTimes(OVERDUE_TIME_OPTIONS, mode === 'next_day' ? '次日 {time}' : '每天 {time}');

export const overdueTimeTitle = (mode: OverdueMode): string => (mode === 'next_day' ? '次日提醒时间' : '每天提醒时间');

export const dailyReportChoices = () => [...atTimes(DAILY_REPORT_OPTIONS, '每天 {time}'), off];

export const monthlyReportChoices = () => [...atTimes(MONTHLY_REPORT_OPTIONS, '每月最后一个工作日 {time}'), off];

/** The stored values name a weekday too, as in "fri-18:00". */
export const weeklyReportChoices = () => [
  ...WEEKLY_REPORT_OPTIONS.map((value) => {
    const [weekday, time = ''] = value.split('-');
    return { value, key: weekday === 'mon' ? '每周一 {time}' : '每周五 {time}', params: { time } };
  }),
  off,
];

/** The apps that a preference is about: those in use that were granted what it governs. */
export const appsWithScope = <T extends Pick<EnterpriseApp, 'enabled' | 'accessible' | 'grantedScopes'>>(
  apps: T[] | null | undefined,
  scope: string,
): T[] => (apps ?? []).filter((app) => app.enabled && app.accessible && app.grantedScopes.includes(scope));

type AppNotifications = { appNotifications?: Record<string, boolean> };

/** On until switched off. */
export const appNotificationsOn = (prefs: AppNotifications, appKey: string): boolean =>
  prefs.appNotifications?.[appKey] !== false;

/** The site replaces the whole map. */
export const appNotificationsPatch = (prefs: AppNotifications, appKey: string, on: boolean) => ({
  appNotifications: { ...prefs.appNotifications, [appKey]: on },
});
