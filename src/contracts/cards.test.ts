import { CardAction, cardKindOf, PENDING_COPY, SetEmailSenderInput } from './cards';

test.each([
  ['relay', undefined, 'relay'],
  ['relay', '公告对象', 'announcement'],
  ['relay', ' 公告对象', 'relay'],
  ['task', '公告对象', 'task'],
] as const)('a %s card with the field %j is of the kind %s', (objectType, label, kind) => {
  expect(cardKindOf({ objectType, fields: label && [{ label, value: '全员' }] })).toBe(kind);
});

test('an action is plain and needs no text unless the site says so', () => {
  expect(CardAction.parse({ key: 'accept', label: '接受' })).toMatchObject({ tone: 'default', needsInput: false });
});

test('a sender is chosen before an e-mail draft changes its mailbox', () => {
  expect(SetEmailSenderInput.safeParse({ accountId: '' }).error?.issues[0]?.message).toBe('请选择发件邮箱');
});

test.each([
  ['absent', {}, ' 请你确认任务「」', '账号「」登录已过期，请重新扫码'],
  ['null', { title: null, reason: null }, ' 请你确认任务「」', '账号「」登录已过期，请重新扫码'],
  ['empty', { title: '', reason: '' }, ' 请你确认任务「」', '账号「」，请重新扫码'],
])('%s parameters leave no trace of themselves', (_, given, request, relogin) => {
  expect(PENDING_COPY.task_request_pending?.(given)).toBe(request);
  expect(PENDING_COPY.channel_account_relogin?.(given)).toBe(relogin);
});
