import { forgotPasswordUrl, isLegalDoc, LANDING_ORIGINS as landing, landingUrl, legalUrl } from './addresses';
import {
  appNotificationsOn,
  appNotificationsPatch,
  appsWithScope,
  overdueTimeChoices,
  weeklyReportChoices,
} from './preference-choices';
import { avatarFileName, fieldPatch, passwordProblem, profileMeta } from './profile-rules';

test.each([
  ['name', ' 林晓 ', '林晓', null],
  ['name', '  ', '林晓', null],
  ['assistantName', ' 小维 ', '助理', { assistantName: '小维' }],
  ['phone', '', '123', { phone: '' }],
  ['phone', '', null, null],
  ['addressUserAs', '晓 ', '晓', { addressUserAs: '晓 ' }],
] as const)('%s typed as %j over %j', (field, typed, stored, patch) => {
  expect(fieldPatch(field, typed, stored)).toEqual(patch);
});

test.each([
  ['', 'longenough12', 'longenough12', '请输入当前密码'],
  [' ', 'elevenchar1', 'elevenchar1', '新密码至少 12 位，且需同时包含字母和数字'],
  ['x', 'twelveletters', 'twelveletters', '新密码至少 12 位，且需同时包含字母和数字'],
  ['x', 'fullwidthdigit１', 'fullwidthdigit１', '新密码至少 12 位，且需同时包含字母和数字'],
  ['x', 'longenough12', 'longenough12 ', '两次输入的新密码不一致'],
  ['x', 'longenough12', 'longenough12', null],
])('the change of password %j, %j, %j', (current, next, confirm, problem) => {
  expect(passwordProblem({ current, next, confirm })).toBe(problem);
});

test.each([
  [{ fileName: 'ME.JPEG' }, 'avatar.jpg'],
  [{ fileName: 'me', uri: 'file:///cache/1.webp?w=1', mimeType: 'image/png' }, 'avatar.webp'],
  [{ uri: 'blob:1', mimeType: 'image/png' }, 'avatar.png'],
  [{ fileName: 'me.heic', mimeType: 'image/heic' }, null],
])('the picture %j is uploaded as %s', (picture, name) => {
  expect(avatarFileName(picture)).toBe(name);
});

test('the line below the name leaves out what is missing', () => {
  expect(profileMeta({ positionName: '设计师', departmentName: '产品部' })).toBe('设计师 · 产品部');
  expect(profileMeta({ positionName: null, departmentName: '产品部' })).toBe('产品部');
});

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

test('addresses lead to the maker for the region and to the site for its passwords', () => {
  expect(landingUrl('en', 'download', 'cn')).toBe(`${landing.cn}/en/download`);
  expect(landingUrl('fr', '/support')).toBe(`${landing.hk}/zh-Hans/support`);
  expect(legalUrl('zh-Hant', 'ai-services')).toBe(`${landing.hk}/zh-Hant/legal/ai-services`);
  expect(forgotPasswordUrl('https://work.example//')).toBe('https://work.example/forgot-password');
  expect(['terms', 'toString', 1].map(isLegalDoc)).toEqual([true, false, false]);
});
