import { ChangePasswordInput, EmployeeLoginInput, EnterprisePermissions, SessionAnswer } from './session';

const WEAK = '密码至少 12 位，且需同时包含字母和数字';
const TOO_LONG = '密码最长 72 位';

test.each<[string, string[]]>([
  ['correct horse 1', []],
  ['abcdefghijkl', [WEAK]],
  ['123456789012', [WEAK]],
  ['abcdefghij1', [WEAK]],
  ['ａｂｃｄｅｆ１２３４５６', [WEAK, WEAK]],
  ['a'.repeat(73), [TOO_LONG, WEAK]],
])('the new password "%s" is told %j', (newPassword, messages) => {
  const { error } = ChangePasswordInput.safeParse({ currentPassword: ' ', newPassword });
  expect(error?.issues.map((issue) => issue.message) ?? []).toEqual(messages);
});

test('signing in trims the address, never the password', () => {
  expect(EmployeeLoginInput.parse({ email: ' lin@example.com ', password: ' ' })).toEqual({
    email: 'lin@example.com',
    password: ' ',
  });
  const { error } = EmployeeLoginInput.safeParse({ email: ' ', password: '' });
  expect(error?.issues.map((issue) => issue.message)).toEqual(['请输入邮箱', '邮箱格式不正确', '请输入密码']);
});

test('permissions may name only some modules, and only those of an enterprise', () => {
  expect(EnterprisePermissions.parse({})).toEqual({ insightsView: false, modules: {} });
  expect(EnterprisePermissions.parse({ modules: { roles: 'read' } }).modules).toEqual({ roles: 'read' });
  expect(EnterprisePermissions.safeParse({ modules: { dashboard: 'read' } }).success).toBe(false);
});

test('one odd detail of a session takes away nothing else, and reaches no screen', () => {
  const session = { employeeId: 'lin', name: '林晓雯', assistantName: { newer: true } };
  expect(SessionAnswer.parse({ session })).toEqual({ session: { employeeId: 'lin', name: '林晓雯' } });
});
