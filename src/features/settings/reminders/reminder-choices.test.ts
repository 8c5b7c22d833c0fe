import { KeptReminderPrefs } from '@/contracts/settings';
import { type ChosenPref, choiceOf, prefsInForce } from './reminder-choices';

const shown = (reminderPrefs: unknown, field: ChosenPref) => {
  const { label, value } = choiceOf(prefsInForce(KeptReminderPrefs.parse(reminderPrefs)), field);
  return `${label}：${value}`;
};

// In New York, where these run, it is 13 hours earlier than at the enterprise.
beforeEach(() => jest.useFakeTimers({ now: new Date('2027-01-04T12:00:00Z') }));

test.each<[object, ChosenPref, string]>([
  [{}, 'scheduleDefault', '默认提醒：提前 30 分钟'],
  [{ scheduleDefault: 5 }, 'scheduleDefault', '默认提醒：提前 5 分钟'],
  [{ meetingDefault: 7 }, 'meetingDefault', '默认提醒：不提醒'],
  [{ taskBeforeDue: 5 }, 'taskBeforeDue', '任务计划结束前提醒：不提醒'],
  [{ taskAfterOverdue: 'next_day' }, 'taskAfterOverdueTime', '次日提醒时间：20:30'],
  [{ taskAfterOverdue: 'next_day', taskAfterOverdueTime: '14:00' }, 'taskAfterOverdueTime', '次日提醒时间：次日 01:00'],
  [{ weeklyReport: 'mon-09:30' }, 'weeklyReport', '周报提醒时间：每周日 20:30'],
  [{ dailyReport: '20:15' }, 'dailyReport', '日报提醒时间：07:15'],
])('%j shows for %s: %s', (prefs, field, text) => {
  expect(shown(prefs, field)).toBe(text);
});

test('what the site does not offer is not made up', () => {
  expect(prefsInForce({})).not.toHaveProperty('appTaskCards');
});
