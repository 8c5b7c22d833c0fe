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
