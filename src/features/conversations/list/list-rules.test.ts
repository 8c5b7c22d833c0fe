import type { ConversationDto } from '@/contracts/conversations';
import { conversation } from '../conversation.fixture';
import { buildSections, isValidRename, rowActions, sectionOf, sortConversations, swipeActions } from './list-rules';

test.each<[string, Partial<ConversationDto>, section: string, actions: string, blocked: string | null]>([
  ['the assistant stays itself', { type: 'assistant', archived: true, unread: true }, 'assistant', '', null],
  ['a colleague', { type: 'direct' }, 'direct', 'pin archive delete', null],
  [
    'a pinned, unread colleague',
    { type: 'direct', pinned: true, unread: true },
    'direct',
    'unpin read archive delete',
    null,
  ],
  ['an archived colleague', { type: 'direct', archived: true, pinned: true }, 'archived', 'unarchive delete', null],
  ['a living group of one’s own', { type: 'group', isOwner: true }, 'group', 'pin archive delete', '群主需先解散群聊'],
  ['a dissolved one', { type: 'group', isOwner: true, dissolvedAt: 'then' }, 'group', 'pin archive delete', null],
  ['work in progress', { active: true }, 'work', 'pin rename archive delete', '进行中的工作对话需先停止'],
  ['what an automation runs', { automationId: 'x', unread: true }, 'automation', 'pin read rename', null],
  ['a space', { type: 'project' }, 'work', 'pin archive delete', null],
])('%s has its section and its actions', (_, fields, section, actions, blocked) => {
  const one = conversation(fields);
  expect(sectionOf(one)).toBe(section);
  expect(
    rowActions(one)
      .map(({ key }) => key)
      .join(' '),
  ).toBe(actions);
  expect(rowActions(one).find(({ disabledReason }) => disabledReason)?.disabledReason ?? null).toBe(blocked);
  expect(swipeActions(one).some(({ key }) => key === 'rename')).toBe(false);
});

test('pinned conversations come first, then new ones, then the latest; equal ones keep their order', () => {
  const list = [
    conversation({ id: 'old' }),
    conversation({ id: 'latest', lastMessageAt: '2026-03-09T17:00:00+08:00' }),
    conversation({ id: 'new', lastMessageAt: null }),
    conversation({ id: 'also new', lastMessageAt: null }),
    conversation({ id: 'pinned', pinned: true, lastMessageAt: '2020-01-01T00:00:00Z' }),
    conversation({ id: 'as old' }),
  ];
  expect(sortConversations(list).map(({ id }) => id)).toEqual(['pinned', 'new', 'also new', 'latest', 'old', 'as old']);
});

test('a filter looks at the titles that people see, never at the assistant', () => {
  const counterpart = { id: '1', name: 'Amelia Wong', departmentName: null };
  const list = [
    conversation({ id: 'assistant', type: 'assistant' }),
    conversation({ id: 'amelia', type: 'direct', counterpart }),
    conversation({ id: 'other', title: '周报' }),
  ];
  const { assistant, direct, work } = buildSections(list, ' amelia ');
  expect([assistant?.id, direct.length, work.length]).toEqual(['assistant', 1, 0]);
});

test.each([
  ['   ', false],
  ['👩‍💻'.slice(0, 2), true],
  ['😀'.repeat(10), true],
  ['一二三四五六七八九十一', false],
])('the name %j may be given: %s', (name, valid) => {
  expect(isValidRename(name)).toBe(valid);
});
