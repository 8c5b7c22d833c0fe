import type { LegendListRef } from '@legendapp/list/react-native';
import { act } from '@testing-library/react-native';
import { createRef } from 'react';
import { renderAppHook } from '@/core/render-app.fixture';
import { type ChatScrollerRef, useGoals } from './scroll-goals.data';

const rows = Array.from({ length: 30 }, (_, index) => ({ key: `m${index + 1}` }));

function openedList() {
  const moves: string[] = [];
  const rowsAt = { positionAtIndex: (at: number) => at * 100, sizeAtIndex: () => 100 };
  const state = { contentLength: 3000, scrollLength: 600, scroll: 2400, ...rowsAt };
  const list = {
    getState: () => state,
    scrollToIndex: async ({ index }: { index: number }) => void moves.push(rows[index]!.key),
    scrollToEnd: async () => void moves.push('end'),
    anchorVisibleContent: () => undefined,
  };
  const run = { current: 0 };
  const goals = createRef<ChatScrollerRef>();
  const window = { ref: goals, rows, windowEpoch: 0, openAt: null, followsEnd: true, beforeMove: () => {} };
  const { result } = renderAppHook(() => useGoals(window, { current: list as unknown as LegendListRef }, run, true));
  act(() => result.current.onReady());
  moves.length = 0;
  return { goals: goals.current!, moves };
}

test('new messages that are noticed late take nobody away from the one they look for', async () => {
  const { goals, moves } = openedList();
  goals.center('m16');
  await goals.openAt('m29');
  expect(moves).toEqual(['m16']);

  // Whoever has found it and comes back later sees what is new.
  await new Promise((done) => setTimeout(done, 200));
  await goals.openAt('m29');
  expect(moves).toEqual(['m16', 'end']);
});
