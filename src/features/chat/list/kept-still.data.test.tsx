import type { LegendListRef } from '@legendapp/list/react-native';
import { act } from '@testing-library/react-native';
import { renderAppHook } from '@/core/render-app.fixture';
import { useFolding } from './kept-still.data';

jest.useFakeTimers();

test.each([
  ['followed when it gets lower, but then grows out of view', 57, 1],
  ['left alone when all of it stays in view', 0, 0],
])('a card that somebody presses is %s', async (_, distance, times) => {
  const state = { contentLength: 1000, distanceFromEnd: 0, isFollowingEnd: false };
  const scrollToEnd = jest.fn();
  const list = { current: { getState: () => state, scrollToEnd } as unknown as LegendListRef };
  const place = { fromEnd: { current: 0 }, reportPlace: jest.fn() };
  const given = { list, run: { current: 0 }, rows: [{ key: 'card' }], ...place, follows: true };
  const { result } = renderAppHook(() => useFolding(given));
  act(() => result.current.onPress());
  Object.assign(state, { contentLength: 970, distanceFromEnd: distance });
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(scrollToEnd).toHaveBeenCalledTimes(times);
});
