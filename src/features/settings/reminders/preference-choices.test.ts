import {
  appNotificationsOn,
  appNotificationsPatch,
  appsWithScope,
  overdueTimeChoices,
  weeklyReportChoices,
} from './preference-choices';

test('times are offered with the words that fit them', () => {
  expect(overdueTimeChoices('next_day')[0]).toEqual({ value: '09:30', key: '次日 {time}', params: { time: '09:30' } });
  expect(weeklyReportChoices().slice(-2)).toEqual([
    { value: 'mon-09:30', key: '每周一 {time}', params: { time: '09:30' } },
    { value: 'off', key: '不提醒' },
  ]);
});

test('an app notifies until it is switched off, which leaves the others as they are', () => {
  const app = { enabled: true, accessible: true, grantedScopes: ['notifications:publish'] };
  expect(appsWithScope([app, { ...app, enabled: false }], 'notifications:publish')).toEqual([app]);
  expect(appsWithScope(null, 'tasks:publish')).toEqual([]);
  const prefs = { appNotifications: { crm: false } };
  expect([appNotificationsOn(prefs, 'crm'), appNotificationsOn(prefs, 'wiki')]).toEqual([false, true]);
  expect(appNotificationsPatch(prefs, 'wiki', false)).toEqual({ appNotifications: { crm: false, wiki: false } });
});
