import { ME, messageOf } from './message.fixture';
import {
  applyPatch,
  attachmentsOf,
  canRegenerate,
  catchUpAfter,
  citationsOf,
  firstUnreadSeqOf,
  highestSeq,
  isMine,
  mergeBySeq,
  OPTIMISTIC_PREFIX,
  quoteOf,
} from './message-model';

const HOUR = 3_600_000;
const NOW = Date.parse('2026-03-09T12:00:00Z');
const streamingSince = (hours: number) => ({
  senderType: 'assistant' as const,
  generation: { status: 'streaming' as const, runId: null, startedAt: new Date(NOW - hours * HOUR).toISOString() },
});

describe('merging', () => {
  const held = [messageOf(1), messageOf(2), messageOf(4)];

  test('puts news in their place and replaces what changed', () => {
    const changed = messageOf(2, { content: { text: 'changed' } });
    const merged = mergeBySeq(held, [messageOf(3), changed, messageOf(4)]);
    expect(merged.map(({ seq }) => seq)).toEqual([1, 2, 3, 4]);
    expect(merged[1]).toEqual(changed);
    expect([merged[0], merged[3]].map((message) => held.includes(message!))).toEqual([true, true]);
  });

  test('gives the very same list when nothing is new', () => {
    expect(mergeBySeq(held, [messageOf(2), messageOf(4)])).toBe(held);
    expect(applyPatch(held, 'unknown', { content: { text: 'x' } })).toBe(held);
    expect(applyPatch(held, 'id2', { content: { text: 'm2' } })).toBe(held);
  });

  test('a patch replaces only what it names, null included', () => {
    const patched = applyPatch(held, 'id1', { content: { sources: [] }, senderName: null });
    expect(patched[0]).toMatchObject({ content: { text: 'm1', sources: [] }, senderId: 'other', senderName: null });
  });
});

test.each([
  { hours: 3, after: 10 },
  { hours: 5, after: 12 },
])('a reply that has streamed for $hours hours asks for what came after $after', ({ hours, after }) => {
  const optimistic = messageOf(99, { id: `${OPTIMISTIC_PREFIX}1` });
  const messages = [messageOf(10), messageOf(11, streamingSince(hours)), messageOf(12), optimistic];
  expect(catchUpAfter(messages, NOW)).toBe(after);
  expect(highestSeq(messages)).toBe(12);
});

test('unread is what others wrote after the read position', () => {
  const renamed = { kind: 'system_note', senderType: 'system', senderId: null } as const;
  const others: Record<number, object> = { 3: { senderId: ME }, 6: renamed };
  const messages = [1, 2, 3, 4, 5, 6].map((seq) => messageOf(seq, others[seq]));
  const firstAfter = [null, 0, 1, 2, 5].map((readSeq) => firstUnreadSeqOf(messages, readSeq, ME));
  expect(firstAfter).toEqual([null, 1, 2, 4, null]);
  // An answer came before the site could tell of the question.
  expect(firstUnreadSeqOf([messageOf(1, { senderId: ME }), messageOf(2)], 0, ME)).toBeNull();
  expect([ME, 'other', null].map((myId) => isMine(messages[0]!, myId))).toEqual([false, true, true]);
});

test.each([
  ['ended', 'direct', null],
  ['declined', 'direct', null],
  ['missed', 'direct', 2],
  ['ended', 'group', 2],
])('a call that is %s (%s) is new to whoever was not there', (status, mode, firstUnread) => {
  const messages = [messageOf(1), messageOf(2, { kind: 'call', content: { status, mode } })];
  expect(firstUnreadSeqOf(messages, 1, ME)).toBe(firstUnread);
});

describe('asking again', () => {
  const question = messageOf(1, { senderId: ME });
  const failed = (runId: string | null = null) =>
    messageOf(2, { senderType: 'assistant', senderId: 'a', generation: { status: 'failed', runId } });

  test.each([
    ['the newest failed reply to me', [question, failed()], true],
    ['one that a run wrote', [question, failed('run')], false],
    ['one that was followed by words', [question, failed(), messageOf(3)], false],
    ['one that was followed by a note', [question, failed(), messageOf(3, { kind: 'system_note' })], true],
    ['a reply to somebody else', [messageOf(1), failed()], false],
    ['a reply to nobody', [failed()], false],
  ])('%s', (_, messages, may) => {
    const reply = messages.findIndex(({ senderType }) => senderType === 'assistant');
    expect(canRegenerate(messages, reply, ME)).toBe(may);
  });
});

test('bad parts of a content cost only themselves', () => {
  const file = { fileRecordId: 'f', name: 'plan.pdf', size: 3 };
  const message = messageOf(1, {
    content: { attachments: [file, { name: 'lost' }, null], citations: ['bad'], quote: { refId: 'id9' } },
  });
  expect(attachmentsOf(message)).toEqual([file]);
  expect(attachmentsOf(message)).toBe(attachmentsOf(message));
  expect(citationsOf(message)).toEqual([]);
  expect(quoteOf(message)).toBeNull();
});
