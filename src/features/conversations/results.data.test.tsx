import { hear, renderAppHook } from '@/core/render-app.fixture';
import { messageOf } from '@/features/messages/message.fixture';
import { conversation } from './conversation.fixture';
import { followResults, useWithResults } from './results.data';

const SEQ = 4;

test.each([
  ['has counted as unread is new until it is read, on whichever device', SEQ - 1, false],
  ['took for read before it ended stays new', SEQ, true],
])('a result that the site %s', async (_, readAtItsEnd, isNewToTheEnd) => {
  const generation = { status: 'streaming', runId: null, startedAt: new Date().toISOString() } as const;
  const reply = messageOf(SEQ, { senderType: 'assistant', generation });
  followResults('talk', [reply], () => true);
  const readUpTo = (lastReadSeq: number) => [conversation({ id: 'talk', lastReadSeq, unread: lastReadSeq < SEQ })];
  const { result, rerender } = renderAppHook(
    (list: ReturnType<typeof readUpTo>) => useWithResults(list, { told: true }),
    readUpTo(readAtItsEnd),
  );
  const patch = { generation: { ...generation, status: 'complete' as const } };
  await hear({ type: 'conversation.message.updated', conversationId: 'talk', messageId: reply.id, patch });
  expect(result.current[0]?.unread).toBe(true);
  rerender(readUpTo(SEQ + 1));
  expect(result.current[0]?.unread).toBe(isNewToTheEnd);
});
