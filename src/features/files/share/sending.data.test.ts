import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { sessionKey } from '@/core/session/session';
import { conversation } from '@/features/conversations/conversation.fixture';
import { outbox } from '@/features/conversations/sending/own-outbox.data';
import { forwardFile, sendFilesToChat } from './sending.data';
import { filterTargets, type SendTarget, sendTargets } from './targets';

const member = (id: string, name: string, departmentName?: string) => ({ id, name, departmentName, status: 'active' });

const targets = sendTargets(
  [
    conversation({ id: 'old', type: 'group', title: '年会', dissolvedAt: '2026-01-01T00:00:00Z' }),
    conversation({ id: 'quiet', type: 'group', title: null, lastMessageAt: null }),
    conversation({ id: 'busy', type: 'group', title: '官网改版' }),
    conversation({ id: 'chat', type: 'direct', counterpart: { id: 'wei', name: '韦嘉敏', departmentName: null } }),
  ],
  [member('zhou', '周子轩'), member('chen', '陈志远', '研发部'), member('wei', '韦嘉敏')],
);

beforeEach(() => void queryClient.setQueryData(sessionKey, { employeeId: 'me' }));

test('the latest chats come first, and people without one by their names', () => {
  expect(targets.map(({ name }) => name)).toEqual(['官网改版', '群聊', '韦嘉敏', '陈志远', '周子轩']);
  expect(filterTargets(targets, ' 陈志远 研 ').map(({ key }) => key)).toEqual(['p:chen']);
});

const files = Array.from({ length: 12 }, (_, index) => ({ fileRecordId: `f${index}`, name: `${index}.pdf`, size: 1 }));

test('what is left of them goes out in nobody else’s name', async () => {
  const calls = fakeSite({
    'POST /conversations/busy/messages': () => {
      queryClient.setQueryData(sessionKey, { employeeId: 'chen' });
      return { status: 500 };
    },
    'GET /conversations/busy/messages': { body: { messages: [], hasMore: false } },
  });
  const target = targets.find(({ name }) => name === '官网改版') as SendTarget;
  const sending = { target, files, note: '', myId: 'me', sent: new Map() };
  for (const _ of files) await expect(sendFilesToChat(queryClient, sending)).rejects.toThrow();
  expect(routesOf(calls).filter((route) => route.startsWith('POST'))).toHaveLength(1);
});

test('many files make several messages, each of which arrives once however often the line is cut', async () => {
  const stored: object[] = [];
  let isCut = true;
  fakeSite({
    'POST /conversations/direct': { body: { id: 'new' } },
    'POST /conversations/new/messages': ({ body }) => {
      const seq = stored.length + 1;
      const createdAt = new Date().toISOString();
      const sender = { senderType: 'user', senderId: 'me', senderName: null };
      stored.push({ id: `m${seq}`, conversationId: 'new', seq, kind: 'text', createdAt, ...sender, content: body });
      return isCut ? 'offline' : { body: null };
    },
    'GET /conversations/new/messages': () => (isCut ? 'offline' : { body: { messages: stored, hasMore: false } }),
  });
  const target = targets.find(({ key }) => key === 'p:chen') as SendTarget;
  const sending = { target, files, note: ' 请看 ', myId: 'me', sent: new Map() };
  const send = () => sendFilesToChat(queryClient, sending);
  await expect(send()).rejects.toMatchObject({ code: 'NETWORK' });
  await expect(send()).rejects.toMatchObject({ code: 'NETWORK' });
  isCut = false;
  // The line is back before anybody presses again.
  await outbox.settleDoubts();
  await send();
  const bodies = stored.map((message) => Object(message).content);
  expect(bodies.map(({ text, attachments }) => [text, attachments.length])).toEqual([
    ['请看', 5],
    [undefined, 5],
    [undefined, 2],
  ]);
});

test.each([
  ['right after a lost answer', 0, 0],
  ['the next day', 86_400_000, 1],
])('a file that is forwarded again %s', async (_, laterMs, times) => {
  const arrived = {
    id: 'm1',
    conversationId: 'chat',
    seq: 1,
    kind: 'text',
    senderType: 'user',
    senderId: 'me',
    senderName: null,
    createdAt: new Date().toISOString(),
    content: { attachments: [{ fileRecordId: 'f1', name: 'a.pdf', size: 1 }] },
  };
  let isCut = true;
  const calls = fakeSite({
    'POST /files/f1/forward': () => (isCut ? 'offline' : { body: null }),
    'POST /conversations/direct': () => (isCut ? 'offline' : { body: { id: 'chat' } }),
    'GET /conversations/chat/messages': { body: { messages: [arrived], hasMore: false } },
  });
  const forward = () => forwardFile(queryClient, 'f1', 'chen');
  await expect(forward()).rejects.toMatchObject({ code: 'NETWORK' });
  isCut = false;
  calls.length = 0;
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + laterMs);
  await forward();
  clock.mockRestore();
  expect(routesOf(calls).filter((route) => route === 'POST /files/f1/forward')).toHaveLength(times);
});
