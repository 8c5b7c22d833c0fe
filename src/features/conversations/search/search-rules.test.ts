import type { ConversationSearchDto, ConversationSearchHit } from '@/contracts/conversations';
import { conversation } from '../conversation.fixture';
import {
  buildSearchSections,
  focusSnippet,
  highlightParts,
  rankHits,
  searchNamesOf,
  toSearchHit,
} from './search-rules';

const namesOf = (hit: ConversationSearchHit) =>
  searchNamesOf(hit, { assistantNames: ['小岫'], displayTitle: () => null });
const titled = (id: string, title: string, lastMessageAt: string | null = null) =>
  conversation({ id, title, lastMessageAt });
const hitOf = (id: string, title: string, lastMessageAt?: string | null) =>
  toSearchHit(titled(id, title, lastMessageAt))!;

const answer = (query: string, found: Partial<ConversationSearchDto> = {}): ConversationSearchDto => ({
  query,
  conversations: [],
  groups: [],
  messages: [],
  ...found,
});

test('equal names come before beginnings and beginnings before the rest, the latest first', () => {
  const hits = [
    hitOf('holds', 'Amelia'),
    hitOf('begins, undated', 'Lina'),
    hitOf('begins, old', 'Lily', '2026-01-01T00:00:00Z'),
    hitOf('begins, new', 'Liam', '2026-02-01T00:00:00Z'),
    hitOf('none', 'Bob'),
    hitOf('equal', 'LI'),
  ];
  const ids = rankHits(hits, 'li', namesOf).map(({ id }) => id);
  expect(ids).toEqual(['equal', 'begins, new', 'begins, old', 'begins, undated', 'holds']);
});

test('the site adds what the device doesn’t know, and only for the query on the screen', () => {
  const listed = [titled('known', '周报'), conversation({ id: 'space', type: 'project', title: '周报' })];
  const server = answer('周', {
    conversations: [hitOf('known', '旧周报'), hitOf('new', '周会'), hitOf('by other means', '月报')],
    groups: [
      { ...hitOf('known', '周报'), matchedMembers: ['周子轩'] },
      { ...hitOf('g', '羽毛球'), matchedMembers: ['周子轩'] },
    ],
  });
  const found = buildSearchSections({ query: ' 周 ', listed, server, namesOf });
  expect(found.conversations.map(({ title }) => title)).toEqual(['周报', '周会']);
  expect([found.groups.map(({ id }) => id), found.complete]).toEqual([['g'], true]);

  const late = buildSearchSections({ query: '周报', listed, server, namesOf });
  expect([late.conversations.length, late.groups.length, late.complete]).toEqual([1, 0, false]);
  expect(buildSearchSections({ query: '  ', listed, server, namesOf }).conversations).toEqual([]);
});

test.each([20, 21])('of %i conversations 20 show, which says whether there are more', (count) => {
  const listed = Array.from({ length: count }, (_, index) => titled(`${index}`, `项目 ${index}`));
  const { conversations, isCut } = buildSearchSections({ query: '项目', listed, server: undefined, namesOf });
  expect([conversations.length, isCut]).toEqual([20, count > 20]);
});

test.each([
  ['0123456789li', '…6789li'],
  ['01234li', '01234li'],
  ['012345li', '…2345li'],
  ['01…345li', '…345li'],
  ['0123😀567li', '…567li'],
  ['nothing', 'nothing'],
])('%s is cut to %s', (text, cut) => expect(focusSnippet(text, 'Li')).toBe(cut));

test.each([
  ['Plan PLAN b', 'plan', ['[Plan]', ' ', '[PLAN]', ' b']],
  ['aaa', 'aa', ['[aa]', 'a']],
  ['text', ' ', ['text']],
  ['', 'a', []],
])('in %j, %j marks %j', (text, query, parts) => {
  expect(highlightParts(text, query).map((part) => (part.match ? `[${part.text}]` : part.text))).toEqual(parts);
});
