import type { ConversationDto } from '@/contracts/conversations';
import { queryClient } from '@/core/query/query-client';
import { sessionKey } from '@/core/session/session';
import { conversationsKey } from './conversations.data';
import { messageNotice, watchReading } from './message-notice.data';

beforeAll(() => jest.useFakeTimers({ now: new Date('2027-01-04T12:00:00Z') }));
beforeAll(() => {
  queryClient.setQueryData(sessionKey, { employeeId: 'lin', name: '林晓雯', assistantName: '林晓雯的助理' });
  const types: ConversationDto['type'][] = ['assistant', 'direct', 'group'];
  queryClient.setQueryData(
    conversationsKey,
    types.map((type) => ({ id: type, type })),
  );
});
afterAll(() => queryClient.clear());

test.each([
  ['assistant', '林晓雯的助理', '## 结论\n\n**本周**已完成[1]', '我的助理', '结论 本周已完成'],
  ['not listed yet', '林晓雯的助理', '已完成[1]', '我的助理', '已完成'],
  ['direct', '陈志远', '见附件[1]\n\n请回复', '陈志远', '见附件[1] 请回复'],
  ['group', '项目群', '陈志远：[表情] 收到！', '项目群', '陈志远：[表情] 收到！'],
  ['group', '项目群', '林晓雯的助理：## 结论[2]', '项目群', '林晓雯的助理：结论'],
  ['group', '项目群', '', '项目群', ''],
  // In New York, where these run, it is 13 hours earlier than at the enterprise.
  [
    'direct',
    '陈志远',
    '陈志远 邀请你参加会议「站会 · 01-05 15:00」',
    '陈志远',
    '陈志远 邀请你参加会议「站会 · 01-05 02:00」',
  ],
  ['direct', '陈志远', '01-05 15:00 可以吗', '陈志远', '01-05 15:00 可以吗'],
])('in the conversation "%s", %s: %j', (id, title, body, shownTitle, shownBody) => {
  expect(messageNotice(id, { title, body })).toEqual({ title: shownTitle, body: shownBody });
});

test.each([
  ['the list has it as read', { unread: false, lastReadSeq: 8 }, true],
  ['the list does not know of it yet', { unread: false, lastReadSeq: 7 }, false],
  ['there is more to read', { unread: true, lastReadSeq: 8 }, false],
])('whether somebody has read a message since it came, when %s', (_, talk, isRead) => {
  const list = (lastReadSeq: number) => [{ id: 'talk', type: 'direct', unread: false, lastReadSeq }];
  queryClient.setQueryData(conversationsKey, list(7));
  const isReadSince = watchReading('talk');
  queryClient.setQueryData(conversationsKey, [{ ...list(7)[0], ...talk }]);
  expect(isReadSince()).toBe(isRead);
});
