import { act } from '@testing-library/react-native';
import { useEffect } from 'react';
import { renderAppHook } from '@/core/render-app.fixture';
import { TestSite } from './chat-client.fixture';
import { useChatMessages } from './use-chat-messages.data';

jest.mock('@/core/links/in-front', () => ({ useInFront: () => mockScreen.isInFront }));
const mockScreen = { isInFront: true };

beforeEach(() => void jest.useFakeTimers());

/** A person's device, and the site that it talks to. */
function device() {
  const site = new TestSite();
  const me = site.enterprise.people[0]!;
  global.fetch = jest.fn(async (url, { method, body }) => {
    if (String(body).includes('on its way')) return new Promise(() => {});
    const { pathname, search } = new URL(url);
    const answer = site.ask(me, method, pathname.replace('/api/v1', '') + search, body && JSON.parse(body));
    return new Response(JSON.stringify(answer ?? null));
  }) as never;
  const open = (id: string) =>
    renderAppHook((conversationId: string) => {
      const chat = useChatMessages({ conversationId, myId: me.id, lastReadSeq: 1 });
      // All of it fits on the screen.
      useEffect(() => chat.see(Number.POSITIVE_INFINITY));
      return chat;
    }, id);
  return { site, me, open };
}

const settle = () => act(() => jest.advanceTimersByTimeAsync(100));

test('another conversation shows nothing of the last one and is marked as read by itself', async () => {
  const { site, me, open } = device();
  const [long, short] = [site.talkOf(60), site.talkOf(3)];
  const { result, rerender } = open(long.id);
  await settle();
  act(() => void result.current.send({ text: 'on its way' }));
  expect(result.current.messages.at(-1)?.content.text).toBe('on its way');

  rerender(short.id);
  expect(result.current.messages).toEqual([]);
  await settle();
  expect(result.current.messages.map(({ content }) => content.text)).toEqual(['m1', 'm2', 'm3']);
  expect(short.seats.get(me.id)?.readSeq).toBe(3);
});

test('nothing counts as read under another screen, and everything once that is gone', async () => {
  const { site, me, open } = device();
  const talk = site.talkOf(3);
  const readSeq = () => talk.seats.get(me.id)?.readSeq;
  mockScreen.isInFront = false;
  const { rerender } = open(talk.id);
  await settle();
  expect(readSeq()).toBe(0);
  mockScreen.isInFront = true;
  rerender(talk.id);
  await settle();
  expect(readSeq()).toBe(3);
});
