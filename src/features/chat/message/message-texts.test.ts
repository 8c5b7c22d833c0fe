import { messageOf } from '@/features/messages/message.fixture';
import { setLocale } from '@/i18n/locale';
import {
  delegationBriefOf,
  displayText,
  mentionNamesOf,
  receiptView,
  senderLabel,
  splitMentions,
  systemNoteText,
} from './message-texts';

beforeAll(() => setLocale('en'));

test('translates what the site wrote and never what people wrote', () => {
  const welcome = { content: { text: '已停止执行。' }, senderName: '我的助理' };
  const words = [messageOf(1, welcome), messageOf(2, { ...welcome, senderType: 'assistant' as const })];
  expect(words.map(displayText)).toEqual(['已停止执行。', 'Stopped.']);
  expect(words.map(senderLabel)).toEqual(['我的助理', 'My Assistant']);
});

test.each(['In Chinese you would write:\n\n会议已结束\n已停止执行。', '发票', '- 发票\n- 会议已结束'])(
  'an assistant says "%s" in the language that one asked for',
  (text) => expect(displayText(messageOf(1, { senderType: 'assistant', content: { text } }))).toBe(text),
);

test.each([
  ['已取消 3 项日程', 'Cancelled 3 schedule items'],
  ['【和陈志远的同事对话 · 最近 2 条】\n好的', /^\[.*陈志远.*\]\n好的$/],
])('what the site says by itself is translated also without a full stop: %s', (text, shown) => {
  expect(displayText(messageOf(1, { senderType: 'assistant', content: { text } }))).toMatch(shown);
});

test('an assistant shows no sticker in words, not even while it writes one', () => {
  const text = '好的[表情';
  expect(displayText(messageOf(1, { senderType: 'assistant', content: { text } }))).toBe('好的');
  expect(displayText(messageOf(2, { content: { text } }))).toBe(text);
});

test.each([
  ['@abc hi', ['abc', 'ab'], ['@abc', ' hi']],
  ['hi @ab!', ['abc', 'ab'], ['hi ', '@ab', '!']],
  ['@a.c @abc', ['a.c'], ['@a.c', ' @abc']],
  ['@abc', [], ['@abc']],
  ['', ['abc'], []],
])('cuts "%s" at %j', (text, names, pieces) => {
  expect(splitMentions(text, names).map((segment) => segment.text)).toEqual(pieces);
});

test('everybody is mentioned in the language of the sender or of the reader', () => {
  const mentions = [{ type: 'all' }, { type: 'member', name: 'Li' }, { type: 'member' }, null];
  const names = mentionNamesOf(messageOf(1, { content: { mentions } }));
  expect(names).toHaveLength(3);
  expect(names).toEqual(expect.arrayContaining(['所有人', 'Li']));
  expect(splitMentions('@所有人 早', names)[0]).toEqual({ text: '@所有人', mention: true });
});

test.each([
  ['task_request', '7', { type: 'task_request', id: '7' }],
  ['task', undefined, null],
  ['report', '7', null],
  ['toString', '7', null],
])('a receipt of the %s %s leads to %j', (objectType, objectId, object) => {
  const content = { templateKey: 'task_completed', params: { title: 'Budget' }, objectType, objectId };
  const view = receiptView(messageOf(1, { kind: 'receipt', content }));
  expect(view).toMatchObject({ object, title: 'Budget' });
  expect(view.sentence).toContain('Budget');
});

// In New York, where these run, it is 13 hours earlier than at the enterprise.
test.each([
  [
    'meeting_updated',
    { title: 'Budget', from: '01-04 15:00', to: '01-05 09:30' },
    'Budget',
    /Jan 4, 20:30.*Jan 4, 02:00/,
  ],
  ['meeting_cancelled', { title: 'Stand-up 01-05 09:30' }, 'Stand-up Jan 4, 20:30', /Stand-up Jan 4, 20:30/],
])('the receipt %s names times as the clock of its reader shows them', (templateKey, params, title, sentence) => {
  jest.useFakeTimers({ now: new Date('2027-01-04T12:00:00Z') });
  const message = messageOf(1, { createdAt: '2027-01-04T12:00:00Z', content: { templateKey, params } });
  expect(receiptView(message)).toMatchObject({ title, sentence: expect.stringMatching(sentence) });
});

test('notes and receipts that this version does not know still show something', () => {
  const content = { templateKey: 'NEWER-01', params: {}, text: 'written by the site' };
  expect(systemNoteText(messageOf(1, { content }))).toBe('written by the site');
  expect(receiptView(messageOf(1, { content }))).toMatchObject({ sentence: '', object: null });
});

test.each([
  [{ request: ' plan the trip ' }, 'plan the trip'],
  [{ request: ' ', text: '来自「我的助理」的委派：订机票' }, '订机票'],
  [{ text: '来自「我的助理」的委派：' }, null],
  [{ text: 'hello' }, null],
])('the brief in %j is %s', (content, brief) => expect(delegationBriefOf(messageOf(1, { content }))).toBe(brief));
