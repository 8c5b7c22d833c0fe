import { REMINDER_PREF_DEFAULTS, resolveMeetingPrefs, resolveReminderPrefs } from './preferences';

test.each([
  [null, {}],
  ['18:00', {}],
  [{ scheduleDefault: 20, meetingDefault: '60', taskBeforeDue: 3 }, { taskBeforeDue: 3 }],
  [{ weeklyReport: 'mon-18:00', dailyReport: 'off' }, { dailyReport: 'off' }],
  [{ appNotifications: { crm: false, desk: 'off' }, appTaskCards: false }, { appTaskCards: false }],
  [{ appNotifications: { crm: false }, strange: 1 }, { appNotifications: { crm: false } }],
])('of the stored reminders %j only %j is kept', (stored, kept) => {
  expect(resolveReminderPrefs(stored)).toEqual({ ...REMINDER_PREF_DEFAULTS, ...kept });
});

test('a bad meeting preference resets only itself', () => {
  const prefs = resolveMeetingPrefs({ autoRecord: 'true', joinMuted: true });
  expect(prefs).toEqual({ autoRecord: false, joinMuted: true, minutesTask: false });
});
