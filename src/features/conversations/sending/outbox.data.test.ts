import { fakeSite } from '@/core/http/fake-site.fixture';
import { ME, messageOf } from '@/features/messages/message.fixture';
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
