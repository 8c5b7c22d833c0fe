import { useQuery } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { NavigationContext } from 'expo-router/react-navigation';
import type { ComponentProps } from 'react';
import { AppProviders, hear, renderAppHook } from '@/core/render-app.fixture';
import { getSocket } from '@/core/socket/socket';
import { useKeptFresh } from './kept-fresh';
import { queryClient } from './query-client';

const NEWS = { type: 'work.object.updated', objectType: 'task', objectId: 'a' } as const;

/** A site on a slow line: what it answers is what it knew when it was asked. */
function slowSite() {
  const site = { now: 0, reads: 0, answer: () => {} };
  const waiting: (() => void)[] = [];
  site.answer = () => waiting.shift()?.();
  const queryFn = () => {
    site.reads += 1;
    const known = site.now;
    return new Promise<number>((resolve) => void waiting.push(() => resolve(known)));
  };
  const show = (paceMs?: number) =>
    renderAppHook(() => {
      useKeptFresh(['list'], ({ type }) => type === NEWS.type, { paceMs });
      return useQuery({ queryKey: ['list'], queryFn }).data;
    });
  const change = () => {
    site.now += 1;
    return hear(NEWS);
  };
  const answer = () => act(async () => site.answer());
  return { site, show, change, answer };
}

test.each([
  ['the first read', undefined],
  ['a later one', 0],
])('what happens during %s shows, and is read once for all who hear of it', async (_, known) => {
  if (known !== undefined) queryClient.setQueryData(['list'], known, { updatedAt: 1 });
  const { site, show, change, answer } = slowSite();
  const [below] = [show(), show()];
  expect(site.reads).toBe(1);
  await change();
  await answer();
  await answer();
  await waitFor(() => expect(below!.result.current).toBe(1));
  expect(site.reads).toBe(2);
});

test('a list shows what comes first, and then what has changed meanwhile', async () => {
  const { site, show, change, answer } = slowSite();
  const { result } = show(1);
  await change();
  await act(() => new Promise((done) => setTimeout(done, 5)));
  await answer();
  await waitFor(() => expect(result.current).toBe(0));
  await waitFor(() => expect(site.reads).toBe(2));
  await answer();
  await waitFor(() => expect(result.current).toBe(1));
});

test('what changes during every read shows all the same', async () => {
  queryClient.setQueryData(['list'], 0, { updatedAt: 1 });
  const { show, change, answer } = slowSite();
  const { result } = show();
  for (let round = 0; round < 10; round++) {
    await change();
    await change();
    await answer();
  }
  await waitFor(() => expect(result.current).toBeGreaterThan(0));
});

test('what changes when its last screen has closed is read by the next one', async () => {
  const { site, show, change, answer } = slowSite();
  const [below, above] = [show(), show()];
  await answer();
  above!.unmount();
  show().unmount();
  expect(site.reads).toBe(1);
  below!.unmount();
  await change();
  const { result } = show();
  await answer();
  await waitFor(() => expect(result.current).toBe(1));
});

test('a connect has all that shows read once', async () => {
  queryClient.setQueryData(['list'], 0);
  const { site, show } = slowSite();
  show();
  show();
  await act(async () => {
    for (const connected of getSocket().listeners('connect')) connected();
  });
  expect(site.reads).toBe(1);
});

test('all screens that hear a burst have it fetched once a window, also when one of them closes meanwhile', async () => {
  jest.useFakeTimers();
  queryClient.setQueryData(['list'], 0);
  const { site, show, change } = slowSite();
  const [, above] = [show(800), show(800)];
  for (let news = 0; news < 3; news++) {
    await change();
    await act(() => jest.advanceTimersByTimeAsync(300));
  }
  expect(site.reads).toBe(1);
  await change();
  above!.unmount();
  await act(() => jest.advanceTimersByTimeAsync(800));
  expect(site.reads).toBe(2);
  jest.useRealTimers();
});

test('what changes without a word shows when its screen comes to the front again, unless it was just read', async () => {
  jest.useFakeTimers();
  let comeBack = () => {};
  const screen = {
    isFocused: () => true,
    addListener: (_: 'focus', listener: () => void) => {
      comeBack = listener;
    },
  } as unknown as ComponentProps<typeof NavigationContext>['value'];
  const queryFn = jest.fn(() => Date.now());
  renderHook(
    () => {
      useKeptFresh(['list'], () => false, { oldAfterMs: 5000 });
      return useQuery({ queryKey: ['list'], queryFn });
    },
    {
      wrapper: ({ children }) => (
        <NavigationContext value={screen}>
          <AppProviders>{children}</AppProviders>
        </NavigationContext>
      ),
    },
  );
  const reads: number[] = [];
  for (const awayMs of [100, 4000, 6000]) {
    await act(() => jest.advanceTimersByTimeAsync(awayMs));
    await act(async () => comeBack());
    reads.push(queryFn.mock.calls.length);
  }
  expect(reads).toEqual([1, 1, 2]);
  jest.useRealTimers();
});
