import { renderHook, waitFor } from '@testing-library/react-native';
import { act } from 'react';
import type { ChatMessageDto } from '@/contracts/messages';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { hear, renderAppHook } from '@/core/render-app.fixture';
import { messageOf } from '@/features/messages/message.fixture';
import { useDayMessages } from './day-messages.data';
import { collectHistory, useHistoryBuffer, useShownText } from './history.data';
import { searchMessages } from './history-search';

/** A conversation of so many messages, in pages of 50. */
const pagesOf =
  (count: number) =>
  async (before = count + 1) => {
    const from = Math.max(1, before - 50);
    const messages = Array.from({ length: before - from }, (_, index) => messageOf(from + index));
    return { messages, hasMore: from > 1 };
  };

test.each([
  [2100, 2000, true],
  [2000, 2000, false],
  [70, 70, false],
  [0, 0, false],
])('of %d messages %d are collected', async (count, collected, capped) => {
  const history = await collectHistory(pagesOf(count));
  expect([history.messages.length, history.capped]).toEqual([collected, capped]);
  expect(history.messages[0]?.seq).toBe(count ? count - collected + 1 : undefined);
});

test('a site that repeats a page ends the search', async () => {
  const page = { messages: [messageOf(7)], hasMore: true };
  expect(await collectHistory(async () => page)).toEqual({ messages: page.messages, capped: false });
});

test('what came before a failure stays, and another try begins at the newest message', async () => {
  const page = (seq: number) => ({ body: { messages: [messageOf(seq)], hasMore: seq > 8 } });
  const routes: Parameters<typeof fakeSite>[0] = { 'GET /conversations/c/messages': page(9) };
  const calls = fakeSite(routes);
  const { result } = renderAppHook(() => useHistoryBuffer('c'));
  await waitFor(() => expect(result.current).toMatchObject({ loading: false, messages: [{ seq: 9 }] }));
  expect(result.current.error).toBeTruthy();

  routes['GET /conversations/c/messages?beforeSeq=9'] = page(8);
  act(() => result.current.retry());
  await waitFor(() => expect(result.current).toMatchObject({ loading: false, error: null }));
  expect(result.current.messages.map(({ seq }) => seq)).toEqual([8, 9]);
  expect(routesOf(calls).slice(2)).toEqual([
    'GET /conversations/c/messages',
    'GET /conversations/c/messages?beforeSeq=9',
  ]);
});

test('what comes while the history is open is found in it', async () => {
  const page = (...seqs: number[]) => ({ body: { messages: seqs.map((seq) => messageOf(seq)), hasMore: false } });
  fakeSite({ 'GET /conversations/c/messages': page(1, 2), 'GET /conversations/c/messages?afterSeq=2': page(3, 4) });
  const { result } = renderAppHook(() => useHistoryBuffer('c'));
  await waitFor(() => expect(result.current.messages).toHaveLength(2));
  await hear({ type: 'conversation.updated', conversationId: 'c', patch: {} });
  await waitFor(() => expect(result.current.messages.map(({ seq }) => seq)).toEqual([1, 2, 3, 4]));
});

test('a reply is found by what one reads of it', () => {
  const { result } = renderHook(useShownText);
  const reply = messageOf(1, { senderType: 'assistant', content: { text: '**整改**需要三天[1]' } });
  const hits = searchMessages([reply], '整改需要', 'all', { displayText: result.current });
  expect(hits).toMatchObject([{ snippet: '整改需要三天' }]);
});

test('a day holds what was said on it where the reader is, whichever days the site counts', async () => {
  const at = (seq: number, day: number, hour: number) =>
    messageOf(seq, { createdAt: new Date(2026, 2, day, hour).toISOString() });
  const page = (...messages: ChatMessageDto[]) => ({ body: { messages, hasMore: false } });
  // A site that is hours behind.
  fakeSite({
    'GET /conversations/c/messages?onDate=2026-03-08': page(at(1, 8, 22), at(2, 9, 3)),
    'GET /conversations/c/messages?onDate=2026-03-09': page(at(3, 9, 20), at(4, 10, 3)),
    'GET /conversations/c/messages?onDate=2026-03-10': page(at(5, 10, 20)),
  });
  const { result } = renderAppHook(() => useDayMessages('c', '2026-03-09'));
  await waitFor(() => expect(result.current.data?.messages.map(({ seq }) => seq)).toEqual([2, 3]));
});
