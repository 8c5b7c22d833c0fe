import {
  ConversationSearchDto,
  mayMentionEveryone,
  messageReadReceipt,
  nameMatchRank,
  normalizeSearchQuery,
  RenameConversationInput,
  SendMessageInput,
} from './conversations';

const file = { fileRecordId: 'f', name: 'plan.pdf', size: 0 };

test.each([
  [true, { text: ' 好 ' }],
  [true, { text: `${' '.repeat(9)}${'好'.repeat(5000)}` }],
  [true, { attachments: [file] }],
  [true, { sticker: { pack: 'axiu', id: 'hi' } }],
  [false, {}],
  [false, { text: '\u3000\n', attachments: [] }],
  [false, { mentions: [{ type: 'all' }], quote: { kind: 'message', refId: 'm', title: '' } }],
])('can be sent (%s): %j', (sendable, input) => {
  const { error } = SendMessageInput.safeParse(input);
  expect(error?.issues.map(({ path, message }) => [path[0], message])).toEqual(
    sendable ? undefined : [['text', '请输入内容']],
  );
});

test.each([
  ['  季度\n\t报告\u3000初稿 ', '季度 报告 初稿'],
  ['😀'.repeat(60), '😀'.repeat(50)],
  [`${'a'.repeat(49)} bcd`, 'a'.repeat(49)],
  [undefined, ''],
])('the query %j is searched as %j', (query, normalised) => {
  expect(normalizeSearchQuery(query)).toBe(normalised);
});

test('a hit that this app cannot read takes no other hit with it', () => {
  const hit = {
    id: 'c1',
    type: 'group',
    title: '报价',
    counterpart: null,
    lastMessageAt: null,
    archived: false,
    dissolvedAt: null,
    automationId: null,
  };
  const found = { query: '报价', conversations: [{ ...hit, type: 'project' }, null, hit], groups: [], messages: [] };
  expect(ConversationSearchDto.parse(found).conversations).toEqual([hit]);
  expect(ConversationSearchDto.safeParse({ ...found, conversations: null }).success).toBe(false);
});

test.each([
  ['alpha', ' Alpha ', 0],
  ['Alpha Team', 'ALPHA', 1],
  ['Project Alpha', 'alpha', 2],
  ['Project Alpha', 'beta', null],
  ['', 'alpha', null],
  [null, 'null', null],
  ['alpha', ' ', null],
])('the name %j ranks for %j as %j', (name, query, rank) => {
  expect(nameMatchRank(name, query)).toBe(rank);
});

test('only members who were there can have missed a message', () => {
  const early = { joinedSeq: 3, lastReadSeq: 10 };
  const behind = { joinedSeq: 0, lastReadSeq: 9 };
  const late = { joinedSeq: 10, lastReadSeq: 12 };
  expect(messageReadReceipt(10, [late, behind, early])).toEqual({ read: [early], unread: [behind] });
});

test('everyone may be mentioned by any member of a living group', () => {
  expect(mayMentionEveryone({ type: 'group', dissolvedAt: null }, 'me')).toBe(true);
  expect(mayMentionEveryone({ type: 'group', dissolvedAt: '2026-03-09T00:00:00Z' }, 'me')).toBe(false);
  expect(mayMentionEveryone({ type: 'direct' }, 'me')).toBe(false);
  expect(mayMentionEveryone({ type: 'group' }, undefined)).toBe(false);
});

test.each([
  [' 十个字刚好能放得下了 ', undefined],
  ['十一个字就已经放不下了啊', '会话名称最多 10 个字'],
  ['\u3000', '请输入会话名称'],
])('the name "%s" is told %j', (title, message) => {
  expect(RenameConversationInput.safeParse({ title }).error?.issues[0]?.message).toBe(message);
});
