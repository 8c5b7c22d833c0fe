import type { ProjectDetail, ProjectRole } from '@/contracts/spaces';
import { setLocale } from '@/i18n/locale';
import { managerState, memberActions, readOnlyBanner } from './space-rules';

type Case = { me?: string; isAdmin?: boolean; active?: boolean };

test.each<[member: string, role: ProjectRole, Case, string]>([
  ['owner', 'admin', { isAdmin: true }, ''],
  ['he', 'member', { isAdmin: true }, 'admin remove'],
  ['he', 'admin', { isAdmin: true }, 'member remove'],
  ['me', 'admin', { isAdmin: true }, 'member leave'],
  ['he', 'member', {}, ''],
  ['me', 'member', {}, 'leave'],
  ['owner', 'admin', { me: 'owner' }, ''],
  ['me', 'member', { active: false }, ''],
  ['he', 'member', { isAdmin: true, active: false }, ''],
])('%s, %s, for somebody with %j: %s', (employeeId, role, { me = 'me', isAdmin = false, active = true }, actions) => {
  const context = { active, isAdmin, ownerId: 'owner', myId: me };
  expect(memberActions({ employeeId, role }, context).join(' ')).toBe(actions);
});

const manager = (enabled: boolean, status: 'active' | 'paused') => ({ manager: { enabled, status } });

test.each<[Parameters<typeof managerState>[0], boolean, string]>([
  [{ manager: null }, true, 'off'],
  [manager(false, 'active'), true, 'off'],
  [manager(true, 'paused'), true, 'paused'],
  [manager(true, 'active'), true, 'busy'],
  [manager(true, 'active'), false, 'online'],
])('a manager like %j, at work: %s, is %s', (detail, isBusy, state) => {
  expect(managerState(detail, isBusy)).toBe(state);
});

test.each<['zh-Hans' | 'zh-Hant' | 'en', ProjectDetail['status'], string]>([
  ['zh-Hans', 'archived', '该空间已归档，内容为只读。'],
  ['zh-Hant', 'closed', '該空間已關閉，內容為只讀。'],
  ['en', 'archived', 'This space is read-only (archived).'],
])('in %s a space that is %s says: %s', async (locale, status, text) => {
  await setLocale(locale);
  expect(readOnlyBanner(status)).toBe(text);
  await setLocale('zh-Hans');
});
