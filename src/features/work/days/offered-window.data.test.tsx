import { act } from '@testing-library/react-native';
import { renderAppHook } from '@/core/render-app.fixture';
import { useOfferedWindow } from './offered-window.data';

const HOURS_MS = 3_600_000;

beforeEach(() => jest.useFakeTimers({ now: new Date(2027, 0, 4, 22, 30) }));
afterEach(() => jest.useRealTimers());

test.each([
  ['what was still to come gives way to what is', undefined, new Date(2027, 0, 5, 9)],
  ['a day of the past stays, as it was chosen', '2026-12-31', new Date(2026, 11, 31, 9)],
])('overnight, %s', (_, day, start) => {
  const { result } = renderAppHook(() => useOfferedWindow(day));
  act(() => jest.advanceTimersByTime(10 * HOURS_MS));
  expect(result.current.start).toEqual(start);
});
