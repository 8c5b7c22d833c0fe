import type { ConversationDto } from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import { queryClient } from '@/core/query/query-client';
import { sessionKey } from '@/core/session/session';
import { messageOf } from '@/features/messages/message.fixture';
import { dismissNotification, shownNotifications } from '@/platform/notifications';
import { conversation } from './conversation.fixture';
import { conversationsKey } from './conversations.data';
import { dismissReadMessages } from './read-alerts.data';
import { followResults, forgetResult } from './results.data';

jest.mock('@/platform/notifications');
const dismissed = jest.mocked(dismissNotification).mockResolvedValue();
const settle = () => new Promise((done) => setTimeout(done));

/** The system's shade holds one notification, without its data. */
const show = (title: string, body: string, tag?: string) =>
  jest.mocked(shownNotifications).mockResolvedValue([{ id: '1', date: 0, title, body, sources: [{ tag }] }]);
const answer = (list: ConversationDto[]) =>
  queryClient.fetchQuery({ queryKey: conversationsKey, queryFn: () => list, staleTime: 0 });

beforeAll(dismissReadMessages);
beforeEach(() => {
  dismissed.mockClear();
  queryClient.setQueryData(sessionKey, { employeeId: 'lin', name: '林晓雯', assistantName: '小雯' });
});
afterAll(() => queryClient.clear());

const group = (lastMessagePreview: string, unread = false) =>
  conversation({ id: `${unread}`, type: 'group', title: '项目群', lastMessagePreview, unread });
const work = (lastMessagePreview: string, unread = false) =>
  conversation({ id: `${unread}`, type: 'work', title: '报告', lastMessagePreview, unread });
const counterpart = { id: 'chen', name: '陈志远' } as ConversationDto['counterpart'];
const chen = (unread: boolean) => conversation({ type: 'direct', counterpart, unread });

test.each<[string, string, string, ConversationDto[], boolean, string?]>([
  ['a message that is read', '陈志远', '三点见', [chen(false)], true],
  ['one that is not', '陈志远', '三点见', [chen(true)], false],
  ['a call of which the chat tells', '陈志远 来电', '语音通话 · 点击接听', [chen(false)], true],
  ['the same with its tag', '陈志远', '邀请你语音通话', [chen(false)], true, 'call:7'],
  ['a reminder with its tag', '陈志远', '15 分钟后开始', [chen(false)], false, 'reminder:7'],
  ['two groups of one name that say the same', '项目群', '韦嘉敏：好的', [group('好的'), group('好的', true)], false],
  ['two works of one assistant', '小雯', '已完成报告', [work('已完成报告'), work('正在整理', true)], true],
  ['an earlier message of one of them', '小雯', '开始了', [work('已完成报告'), work('正在整理', true)], false],
  ['the reminder of a meeting that is called like a group', '项目群', '15 分钟后开始', [group('好的')], false],
  ['what no chat knows of', '费用报销', '已到账', [chen(false)], false],
])('%s leaves the shade, or stays', async (_, title, body, talks, isGone, ...[tag]) => {
  show(title, body, tag);
  await answer(talks);
  await settle();
  expect(dismissed).toHaveBeenCalledTimes(isGone ? 1 : 0);
});

test('what an assistant has finished stays until somebody has seen it, though its beginning was read', async () => {
  const generation = { status: 'streaming' } as ChatMessageDto['generation'];
  const createdAt = new Date().toISOString();
  followResults('report', [messageOf(1, { senderType: 'assistant', generation, createdAt })], () => false);
  show('小雯', '已完成报告', 'conversation:report');
  const report = conversation({ id: 'report', lastReadSeq: 1 });
  await answer([report]);
  await settle();
  expect(dismissed).not.toHaveBeenCalled();
  forgetResult('report', 'id1');
  await answer([report]);
  await settle();
  expect(dismissed).toHaveBeenCalledTimes(1);
});

test('what has come since the site was asked stays until it is asked again', async () => {
  jest.mocked(shownNotifications).mockResolvedValue([]);
  await answer([chen(false)]);
  show('陈志远', '三点见');
  queryClient.setQueryData(conversationsKey, [chen(false)]);
  await settle();
  expect(dismissed).not.toHaveBeenCalled();
  await answer([chen(true)]);
  queryClient.setQueryData(conversationsKey, [chen(false)]);
  await settle();
  expect(dismissed).toHaveBeenCalledTimes(1);
});
