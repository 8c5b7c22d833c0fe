import { QueryObserver } from '@tanstack/react-query';
import type { ConversationDto } from '@/contracts/conversations';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient as client } from '@/core/query/query-client';
import { messageOf } from '@/features/messages/message.fixture';
import { conversation } from './conversation.fixture';
import {
  allConversationsKey,
  bulkDeleteNotice,
  conversationsKey,
  deleteConversation,
  deleteConversations,
  fetchConversations,
  patchConversation,
  renameConversation,
  setArchived,
  setPinned,
} from './conversations.data';
import { markConversationRead } from './mark-read.data';

const listed = (key: readonly string[] = conversationsKey) => client.getQueryData<ConversationDto[]>(key);
const stale = () => client.getQueryState(conversationsKey)?.isInvalidated;

beforeEach(() => {
  client.clear();
  client.setQueryData(conversationsKey, [conversation({ id: 'a', pinned: true }), conversation({ id: 'b' })]);
});
afterAll(() => client.clear());

test('the assistant leads the list, asked for only when the site leaves it out', async () => {
  const assistant = conversation({ id: 'mine', type: 'assistant' });
  const calls = fakeSite({
    'GET /conversations': { body: [conversation()] },
    'GET /conversations/assistant': { body: assistant },
  });
  expect((await fetchConversations()).map(({ id }) => id)).toEqual(['mine', 'a']);
  expect(calls).toHaveLength(2);
  const whole = fakeSite({ 'GET /conversations': { body: [conversation(), assistant] } });
  expect(await fetchConversations()).toHaveLength(2);
  expect(whole).toHaveLength(1);
});

test('a list that is none fails, and an entry that is none takes no other with it', async () => {
  const list = [conversation({ type: 'assistant' }), { ...conversation(), id: 7 }, null];
  fakeSite({ 'GET /conversations': { body: list } });
  expect(await fetchConversations()).toEqual(list.slice(0, 1));
  fakeSite({ 'GET /conversations': { body: null } });
  await expect(fetchConversations()).rejects.toThrow();
});

test('an archived row shows at once as archived and unpinned', async () => {
  fakeSite({
    'POST /conversations/a/archive': () => {
      expect(listed()?.[0]).toMatchObject({ archived: true, pinned: false });
      return { status: 204 };
    },
  });
  await setArchived(client, 'a', true);
  expect(stale()).toBe(true);
  expect.assertions(2);
});

test('a refused pin alone is taken back, told and fetched anew', async () => {
  fakeSite({ 'POST /conversations/b/pin': { status: 409, body: { code: 'CONFLICT', message: '最多置顶十个' } } });
  const pinning = setPinned(client, 'b', true);
  await Promise.resolve();
  patchConversation(client, 'a', { lastMessagePreview: '刚到的话' });
  await expect(pinning).rejects.toThrow('最多置顶十个');
  expect(listed()).toMatchObject([{ lastMessagePreview: '刚到的话' }, { pinned: false }]);
  expect(stale()).toBe(true);
});

test('a chat that is pinned and unpinned in haste ends, and shows, as it was pressed last', async () => {
  let pinned = false;
  const shown: unknown[] = [];
  const look = () => shown.at(-1) !== listed()?.[1]?.pinned && shown.push(listed()?.[1]?.pinned);
  const stop = client.getQueryCache().subscribe(look);
  const observer = new QueryObserver(client, { queryKey: conversationsKey, queryFn: fetchConversations });
  fakeSite({
    'GET /conversations': () => ({ body: [conversation({ type: 'assistant' }), conversation({ id: 'b', pinned })] }),
    'POST /conversations/b/pin': async ({ body }) => {
      const wanted = (body as { pinned: boolean }).pinned;
      // The first one takes longer than the second.
      await new Promise((done) => setTimeout(done, wanted ? 40 : 5));
      pinned = wanted;
      return { status: 204 };
    },
  });
  const leave = observer.subscribe(() => {});
  await Promise.all([setPinned(client, 'b', true), setPinned(client, 'b', false)]);
  await new Promise((done) => setTimeout(done, 40));
  leave();
  stop();
  expect(pinned).toBe(false);
  expect(shown).toEqual([false, true, false]);
});

test('a new name shows only when the site took it', async () => {
  fakeSite({ 'PATCH /conversations/a': { status: 400, body: {} } });
  await expect(renameConversation(client, 'a', '周报')).rejects.toThrow();
  expect(listed()?.[0]?.title).toBeNull();
  fakeSite({ 'PATCH /conversations/a': { status: 204 } });
  await renameConversation(client, 'a', '周报');
  expect(listed()?.[0]?.title).toBe('周报');
});

test('marks read up to the newest message, past the notes that don’t count as unread', async () => {
  const messages = [messageOf(42), messageOf(43, { kind: 'system_note' }), messageOf(44)];
  const calls = fakeSite({
    'GET /conversations/a/messages': { body: { messages, hasMore: true } },
    'POST /conversations/a/read': { status: 204 },
  });
  await markConversationRead(client, conversation({ lastMessageAt: messages[2]!.createdAt }));
  expect(calls[1]?.body).toEqual({ seq: 44 });
  expect(listed()?.[0]).toMatchObject({ unread: false, unreadCount: 0, lastReadSeq: 44 });
});

test('what has come since a row was read is neither marked as read nor deleted', async () => {
  const later = '2026-03-09T08:05:00Z';
  const messages = [messageOf(42, { createdAt: '2026-03-09T08:00:00Z' }), messageOf(43, { createdAt: later })];
  const now = conversation({ lastMessageAt: later });
  const calls = fakeSite({
    'GET /conversations/a/messages': { body: { messages, hasMore: true } },
    'POST /conversations/a/read': { status: 204 },
    'GET /conversations/a': { body: now },
    'GET /conversations?all=1': { body: [now] },
  });
  await markConversationRead(client, conversation());
  expect(calls[1]?.body).toEqual({ seq: 42 });
  await expect(deleteConversation(client, conversation())).rejects.toThrow('刚有新消息，请看过后再删除');
  expect(await deleteConversations(client, [conversation()])).toMatchObject({ deleted: [], refused: [{}] });
  expect(calls.filter(({ route }) => /^DELETE|delete$/.test(route))).toEqual([]);
});

const noNews = { 'GET /conversations?all=1': { body: [] } };
const rows = (...ids: string[]) => ids.map((id) => conversation({ id }));

test('what the site deleted leaves both lists, what it refused stays and is told', async () => {
  client.setQueryData(allConversationsKey, listed());
  fakeSite({
    ...noNews,
    'POST /conversations/delete': {
      body: { deleted: ['a'], refused: [{ id: 'b', reason: '进行中的工作对话需先停止' }] },
    },
  });
  const answer = await deleteConversations(client, rows('a', 'b'));
  expect([listed(), listed(allConversationsKey)].map((list) => list?.map(({ id }) => id))).toEqual([['b'], ['b']]);
  expect(bulkDeleteNotice(answer)).toEqual({
    message: '已删除 1 个，1 个未删除：进行中的工作对话需先停止',
    tone: 'info',
  });
  expect(bulkDeleteNotice({ deleted: ['a', 'b'], refused: [] })).toEqual({
    message: '已删除 2 个工作对话',
    tone: 'success',
  });
});

test('hundreds are deleted by as many as the site takes at once, and those that it didn’t get count as kept', async () => {
  const ids = Array.from({ length: 202 }, (_, index) => `c${index}`);
  const sent: number[] = [];
  fakeSite({
    ...noNews,
    'POST /conversations/delete': ({ body }) => {
      const wanted = (body as { ids: string[] }).ids;
      sent.push(wanted.length);
      return wanted.length > 100 || sent.length > 2
        ? { status: 400, body: { message: '稍后再试' } }
        : { body: { deleted: wanted } };
    },
  });
  const answer = await deleteConversations(client, rows(...ids));
  expect(sent).toEqual([100, 100, 2]);
  expect(bulkDeleteNotice(answer).message).toBe('已删除 200 个，2 个未删除：稍后再试');
});

test('an id can’t lead to another address', async () => {
  const calls = fakeSite({});
  await expect(setPinned(client, '..', true)).rejects.toThrow();
  expect(calls).toEqual([]);
});
