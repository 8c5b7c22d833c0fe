import { act } from '@testing-library/react-native';
import { renderAppHook } from '@/core/render-app.fixture';
import { TestSite } from './chat-client.fixture';
import { useChatMessages } from './use-chat-messages.data';

test('another conversation shows nothing of the last one and is marked as read by itself', async () => {
  jest.useFakeTimers();
  const site = new TestSite();
  const me = site.enterprise.people[0]!;
  const [long, short] = [site.talkOf(60), site.talkOf(3)];
  global.fetch = jest.fn(async (url, { method, body }) => {
    if (String(body).includes('on its way')) return new Promise(() => {});
    const { pathname, search } = new URL(url);
    const answer = site.ask(me, method, pathname.replace('/api/v1', '') + search, body && JSON.parse(body));
    return new Response(JSON.stringify(answer ?? null));
  }) as never;

  const { result, rerender } = renderAppHook(
    (conversationId: string) => useChatMessages({ conversationId, myId: me.id, lastReadSeq: 1 }),
    long.id,
  );
  await act(() => jest.advanceTimersByTimeAsync(100));
  act(() => void result.current.send({ text: 'on its way' }));
  expect(result.current.messages.at(-1)?.content.text).toBe('on its way');

  rerender(short.id);
  expect(result.current.messages).toEqual([]);
  await act(() => jest.advanceTimersByTimeAsync(100));
  expect(result.current.messages.map(({ content }) => content.text)).toEqual(['m1', 'm2', 'm3']);
  expect(short.seats.get(me.id)?.readSeq).toBe(3);
});
