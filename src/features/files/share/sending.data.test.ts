import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { conversation } from '@/features/conversations/conversation.fixture';
import { sendFilesToChat } from './sending.data';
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

test('the latest chats come first, and people without one by their names', () => {
  expect(targets.map(({ name }) => name)).toEqual(['官网改版', '群聊', '韦嘉敏', '陈志远', '周子轩']);
  expect(filterTargets(targets, ' 陈志远 研 ').map(({ key }) => key)).toEqual(['p:chen']);
});

test('many files make several messages, none of which a second try sends again', async () => {
  const files = Array.from({ length: 12 }, (_, index) => ({
    fileRecordId: `f${index}`,
    name: `${index}.pdf`,
    size: 1,
  }));
  let isDown = false;
  const calls = fakeSite({
    'POST /conversations/direct': { body: { id: 'new' } },
    'POST /conversations/new/messages': () => {
      isDown = !isDown;
      return isDown ? {} : 'offline';
    },
  });
  const target = targets.find(({ key }) => key === 'p:chen') as SendTarget;
  const sending = { target, files, note: ' 请看 ', sent: new Map() };
  await expect(sendFilesToChat(queryClient, sending)).rejects.toMatchObject({ code: 'NETWORK' });
  await expect(sendFilesToChat(queryClient, sending)).rejects.toMatchObject({ code: 'NETWORK' });
  await sendFilesToChat(queryClient, sending);
  const bodies = calls.filter(({ url }) => url.endsWith('/new/messages')).map(({ body }) => Object(body));
  expect(bodies.map(({ text, attachments }) => [text, attachments.length])).toEqual([
    ['请看', 5],
    [undefined, 5],
    [undefined, 5],
    [undefined, 2],
    [undefined, 2],
  ]);
});
