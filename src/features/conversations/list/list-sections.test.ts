import { conversation } from '../conversation.fixture';
import { COLLAPSED_AT_FIRST, chatSections, earlierIn, nextUnread } from './list-sections';

test('sections stand in their order; a folded one hides its rows but not that something waits', () => {
  const list = [
    conversation({ id: 'put away', archived: true }),
    conversation({ id: 'automatic', automationId: 'x' }),
    conversation({ id: 'new', unread: true }),
    conversation({ id: 'mine', type: 'assistant' }),
  ];
  const wider = [
    conversation({ id: 'new', title: 'as it was' }),
    conversation({ id: 'old' }),
    conversation({ id: 'old and put away', archived: true }),
    conversation({ id: 'left since', type: 'group' }),
  ];
  const pendingIds = new Set(['automatic']);
  const { sections, work } = chatSections({
    list,
    earlierWork: earlierIn(wider, list),
    pendingIds,
    collapsed: COLLAPSED_AT_FIRST,
  });
  expect(sections.map(({ title, attention, data }) => [title, attention, ...data.map(({ id }) => id)])).toEqual([
    ['我的助理', false, 'mine'],
    ['工作对话 · 2', true, 'new', 'old'],
    ['自动化 · 1', true],
    ['已归档 · 2', false],
  ]);
  expect(work).toHaveLength(2);
});

test('work has its section also without rows, since earlier conversations are found there', () => {
  const nothing = { list: [], earlierWork: [], pendingIds: new Set<string>(), collapsed: COLLAPSED_AT_FIRST };
  expect(chatSections(nothing).sections.map(({ title }) => title)).toEqual(['工作对话 · 0']);
});

test.each([
  ['below those in sight', ['mine', 'read'], 'group'],
  ['in a folded section', ['read', 'group'], 'automatic'],
  ['above, once none is below', ['automatic'], 'colleague'],
  ['nowhere, while all are in sight', ['colleague', 'group', 'automatic'], undefined],
])('the next unread row is %s', (_, inSight, id) => {
  const list = [
    conversation({ id: 'mine', type: 'assistant' }),
    conversation({ id: 'colleague', type: 'direct', unread: true, pinned: true }),
    conversation({ id: 'read', type: 'direct' }),
    conversation({ id: 'group', type: 'group', unread: true }),
    conversation({ id: 'automatic', automationId: 'x', unread: true }),
  ];
  const { sections } = chatSections({
    list,
    earlierWork: [],
    pendingIds: new Set(),
    collapsed: COLLAPSED_AT_FIRST,
  });
  expect(nextUnread(sections, new Set(inSight))?.row.id).toBe(id);
});
