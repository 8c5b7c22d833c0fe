import { lookupTable } from '@/contracts/lookup-table';
import { REMINDER_PREF_DEFAULTS } from '@/contracts/preferences';
import type { KeptReminderPrefs } from '@/contracts/settings';
import { atOfficeClock, officeClock, officeDaysAhead } from '@/features/work/days/whole-days';
import { onOwnClock, repetitionText } from '@/features/work/repetition/repetition-text';
import { clock } from '@/i18n/date-texts';
import { fill } from '@/i18n/fill';
import { t } from '@/i18n/locale';
import type { Option } from '@/ui';
import {
  dailyReportChoices,
  LEAD_CHOICES,
  LEAD_LABELS,
  monthlyReportChoices,
  OVERDUE_CHOICES,
  overdueTimeChoices,
  overdueTimeTitle,
  TASK_BEFORE_CHOICES,
  type TimeChoice,
  weeklyReportChoices,
} from './preference-choices';

// What depends on the site offering it stays as it came.
const { appNotifications: _, appTaskCards: __, skillSuggestions: ___, ...ALWAYS_THERE } = REMINDER_PREF_DEFAULTS;

/** What holds for somebody: as long as they chose nothing, the site reminds them by default. */
export const prefsInForce = (kept: KeptReminderPrefs): KeptReminderPrefs => ({ ...ALWAYS_THERE, ...kept });

/** The preferences that are chosen from a list. */
export type ChosenPref = keyof typeof ALWAYS_THERE;

/** A preference in words. */
export type Choice = { label: string; options: Option<string | number>[]; value: string };

const inWords = (choices: readonly { value: string | number; label: string }[]) =>
  choices.map(({ value, label }) => ({ value, label: t(label) }));

/** The site reminds people by its own clocks; each reads when that is for them. */
function timeInWords({ key, params }: TimeChoice): string {
  if (!params) return t(key);
  const instant = atOfficeClock(`${officeClock(new Date()).slice(0, 10)}T${params.time}`) ?? new Date();
  if (/^每[天周]/.test(key)) return repetitionText(onOwnClock(fill(key, params), instant));
  // "The next day" there may be another one here.
  return officeDaysAhead(instant) ? clock(instant) : t(key, { time: clock(instant) });
}

const timesInWords = (choices: TimeChoice[]) =>
  choices.map((choice) => ({ value: choice.value, label: timeInWords(choice) }));

const leads = () => inWords(LEAD_CHOICES.map((value) => ({ value, label: LEAD_LABELS[value]! })));

type Mode = Parameters<typeof overdueTimeChoices>[0];
const modeOf = (prefs: KeptReminderPrefs) => prefs.taskAfterOverdue as Mode;

const CHOICES: Record<ChosenPref, (prefs: KeptReminderPrefs) => [label: string, options: Choice['options']]> = {
  scheduleDefault: () => ['默认提醒', leads()],
  meetingDefault: () => ['默认提醒', leads()],
  taskBeforeDue: () => ['任务计划结束前提醒', inWords(TASK_BEFORE_CHOICES)],
  taskAfterOverdue: () => ['任务逾期后提醒', inWords(OVERDUE_CHOICES)],
  taskAfterOverdueTime: (prefs) => [overdueTimeTitle(modeOf(prefs)), timesInWords(overdueTimeChoices(modeOf(prefs)))],
  dailyReport: () => ['日报提醒时间', timesInWords(dailyReportChoices())],
  weeklyReport: () => ['周报提醒时间', timesInWords(weeklyReportChoices())],
  monthlyReport: () => ['月报提醒时间', timesInWords(monthlyReportChoices())],
};

const HAS_TIMES: ChosenPref[] = ['taskAfterOverdueTime', 'dailyReport', 'weeklyReport', 'monthlyReport'];
const leadLabels = lookupTable(LEAD_LABELS as Record<string, string>);

export function choiceOf(prefs: KeptReminderPrefs, field: ChosenPref): Choice {
  const [label, options] = CHOICES[field](prefs);
  const stored = prefs[field];
  const offered = options.find(({ value }) => value === stored)?.label;
  return { label: t(label), options, value: offered ?? notOffered(field, String(stored ?? '')) };
}

/** Another client may offer more: a time says what it is, and some leads have a name here. */
function notOffered(field: ChosenPref, stored: string): string {
  if (HAS_TIMES.includes(field)) return onOwnClock(stored, new Date());
  const isLead = field === 'scheduleDefault' || field === 'meetingDefault';
  return t((isLead && leadLabels[stored]) || '不提醒');
}
