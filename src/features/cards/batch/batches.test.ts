import type { ChatMessageDto } from '@/contracts/messages';
import { messageOf } from '@/features/messages/message.fixture';
import { latestBatch, lotsOf, newestRun } from './batches';

const card = (seq: number, given: Partial<ChatMessageDto> = {}) =>
  messageOf(seq, { kind: 'card', senderType: 'assistant', content: { draftId: `d${seq}` }, ...given });

test.each([
  ['up to where a message is missing', [card(10), card(11), card(13), card(14)], ['d14', 'd13']],
  ['up to what was said in between', [card(10), messageOf(11), card(12), card(13)], ['d13', 'd12']],
  ['below what was said since', [card(10), card(11), messageOf(12), messageOf(13)], ['d11', 'd10']],
  ['but no colleague’s card', [card(10), card(11, { senderType: 'user' })], ['d10']],
  ['nor the card of an object', [card(10), card(11, { content: { objectId: 'o' } })], ['d10']],
  ['none', [messageOf(1)], []],
])('the drafts shown last: %s', (_, messages, run) => expect(newestRun(messages)).toEqual(run));

test('a batch has the open ones of a run, the oldest first, and never one alone', () => {
  const run = ['d13', 'd12', 'd11'];
  const statuses: Record<string, string> = { d13: 'draft', d12: 'confirmed', d11: 'draft' };
  expect(latestBatch(run, (id) => statuses[id])).toEqual(['d11', 'd13']);
  expect(latestBatch(run, (id) => (id === 'd13' ? 'draft' : undefined))).toEqual([]);
});

test('the site gets twenty at once', () => {
  const ids = Array.from({ length: 41 }, (_, index) => String(index));
  expect(lotsOf(ids).map((lot) => [lot.length, lot[0]])).toEqual([
    [20, '0'],
    [20, '20'],
    [1, '40'],
  ]);
});
