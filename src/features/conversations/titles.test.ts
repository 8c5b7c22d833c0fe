import type { EmployeeSession } from '@/contracts/session';
import { assistantDisplayName } from '@/features/messages/assistant-name';
import { groupInitials } from '@/features/people/initials';
import { setLocale } from '@/i18n/locale';
import { conversationTitle, ownTitle } from './titles';

beforeAll(() => setLocale('en'));

const talk = { title: null, counterpart: null };

test('people’s own titles stay, the site’s own ones are translated', () => {
  expect(conversationTitle({ ...talk, type: 'work', title: '竞品报告' })).toBe('竞品报告');
  expect(conversationTitle({ ...talk, type: 'work', title: '新工作对话' })).toBe(
    conversationTitle({ ...talk, type: 'work' }),
  );
  expect(conversationTitle({ ...talk, type: 'work' })).not.toBe('新工作对话');
  expect(conversationTitle({ ...talk, type: 'direct' })).toBe('');
  expect(conversationTitle({ ...talk, type: 'assistant', title: '林晓雯的助理' })).toBe("林晓雯's assistant");
});

test('a new name replaces the site’s own one, and begins with what people wrote', () => {
  expect(['新工作对话', '竞品报告', null].map(ownTitle)).toEqual(['', '竞品报告', '']);
});

test.each([
  [null, 'My Assistant'],
  ['林晓雯的助理', 'My Assistant'],
  ['我的助理', 'My Assistant'],
  [' 小岫 ', '小岫'],
])('an assistant called %j shows as %s', (assistantName, shown) => {
  expect(assistantDisplayName({ name: '林晓雯', assistantName } as EmployeeSession)).toBe(shown);
});

test.each([
  ['产品群', '产品'],
  ['群', '群'],
  ['新品发布会', '新品发'],
])('%s goes by %s', (title, initials) => expect(groupInitials(title).join('')).toBe(initials));
