import type { ChatMessageDto } from '@/contracts/messages';
import { ApiError, api } from '@/core/http/client';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { pause } from '@/core/write/insist';
import { ME, messageOf } from '@/features/messages/message.fixture';
import type { ChatApi } from '../message-pages.data';
import { Outbox } from './outbox.data';
import { outbox } from './own-outbox.data';

test.each([
  ['yesterday', false, 24 * 60],
  ['a minute ago, by a clock that differs', true, 1],
])('without an answer, the same words from %s pass for the new ones: %s', async (_, isTaken, minutesAgo) => {
  const createdAt = new Date(Date.now() - minutesAgo * 60_000).toISOString();
  const earlier = messageOf(7, { senderId: ME, content: { text: '收到' }, createdAt });
  fakeSite({
    'POST /conversations/talk/messages': 'offline',
    'GET /conversations/talk/messages': { body: { messages: [earlier], hasMore: false } },
  });
  const sent = outbox.send({ text: '收到' }, { conversationId: 'talk', myId: ME, after: 0 });
  await (isTaken ? expect(sent).resolves.toBeUndefined() : expect(sent).rejects.toMatchObject({ code: 'NETWORK' }));
});

test('a message that the site takes only after half a minute goes out once, however soon it is sent again', async () => {
  jest.useFakeTimers();
  const stored: ChatMessageDto[] = [];
  const post = jest.fn(async () => {
    setTimeout(() => stored.push(messageOf(8, { senderId: ME, content: { text: '在路上' } })), 35_000);
    await pause(20_000);
    throw new ApiError('NETWORK', '', 0);
  });
  const get = async () => ({ messages: stored, hasMore: false });
  const busy = new Outbox({ ...api, post, get: get as unknown as ChatApi['get'] });
  const send = () => busy.send({ text: '在路上' }, { conversationId: 'talk', myId: ME, after: 7 });
  const first = expect(send()).rejects.toMatchObject({ code: 'NETWORK' });
  await jest.advanceTimersByTimeAsync(20_000);
  await first;
  const second = send();
  await jest.advanceTimersByTimeAsync(20_000);
  await second;
  expect(post).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});
