import { act, waitFor } from '@testing-library/react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { hear, renderAppHook } from '@/core/render-app.fixture';
import { getHearsSince, socketStatus } from '@/core/socket/socket';
import { conversation } from '@/features/conversations/conversation.fixture';
import { conversationsKey } from '@/features/conversations/conversations.data';
import { useChatConversation } from './chat-conversation.data';

const talk = { body: conversation({ id: 'talk', lastReadSeq: 4 }) };
const noList = { 'GET /conversations': { status: 400 } };
const open = () => renderAppHook(() => useChatConversation('talk')).result;

test('a chat opens although the list of conversations can’t be fetched', async () => {
  fakeSite({ ...noList, 'GET /conversations/talk': talk });
  const chat = open();
  await waitFor(() => expect(chat.current).toMatchObject({ conversation: { id: 'talk' }, lastReadSeq: 4 }));
});

test('a chat that can’t be fetched says so, and another try helps', async () => {
  fakeSite({ ...noList, 'GET /conversations/talk': 'offline' });
  const chat = open();
  await waitFor(() => expect(chat.current.failed).toBeTruthy());
  expect(chat.current.missing).toBe(false);
  fakeSite({ ...noList, 'GET /conversations/talk': talk });
  act(() => chat.current.failed?.refetch());
  await waitFor(() => expect(chat.current).toMatchObject({ conversation: { id: 'talk' }, failed: null }));
});

test('only a chat that the site refuses is missing', async () => {
  fakeSite({ ...noList, 'GET /conversations/talk': { status: 404 } });
  const chat = open();
  await waitFor(() => expect(chat.current).toMatchObject({ missing: true, failed: null, lastReadSeq: null }));
});

test('a chat that was opened before the list knew it goes when one is taken out of it', async () => {
  fakeSite({ 'GET /conversations': { body: [conversation({ type: 'assistant' })] }, 'GET /conversations/talk': talk });
  const chat = open();
  await waitFor(() => expect(chat.current.conversation).toMatchObject({ id: 'talk' }));
  fakeSite({
    'GET /conversations': { body: [conversation({ type: 'assistant' })] },
    'GET /conversations/talk': { status: 404 },
  });
  await hear({ type: 'conversation.updated', conversationId: 'talk', patch: {} });
  await waitFor(() => expect(chat.current).toMatchObject({ conversation: null, missing: true }), { timeout: 3000 });
});

test('what was read elsewhere since the last run is not taken for unread', async () => {
  let answer = () => {};
  const answered = new Promise<void>((done) => {
    answer = done;
  });
  const body = [conversation({ type: 'assistant', lastReadSeq: 12 })];
  fakeSite({ 'GET /conversations': () => answered.then(() => ({ body })) });
  // As the stored cache leaves it, from moments before the start.
  queryClient.setQueryData(conversationsKey, [conversation({ lastReadSeq: 4 })], { updatedAt: getHearsSince() - 1000 });
  socketStatus.setState('connected');

  const { result } = renderAppHook(() => useChatConversation('a'));
  expect(result.current).toMatchObject({ conversation: { id: 'a' }, lastReadSeq: undefined });
  await act(async () => answer());
  await act(async () => {});
  expect(result.current.lastReadSeq).toBe(12);
});
