import { renderAppHook } from '@/core/render-app.fixture';
import { useTabAgain } from './tab-again';

let mockPress = () => {};
let mockIsFocused = false;
const mockTab = {
  isFocused: () => mockIsFocused,
  addListener: (_: string, onPress: () => void) => {
    mockPress = onPress;
    return () => {};
  },
};
jest.mock('expo-router', () => ({ useNavigation: () => mockTab }));

beforeAll(() => jest.useFakeTimers());

test('a finger that taps twice on a tab has pressed it once', () => {
  const onAgain = jest.fn();
  renderAppHook(() => useTabAgain(onAgain));
  const calls = [1000, 200, 1000, 200].map((pauseMs) => {
    jest.advanceTimersByTime(pauseMs);
    mockPress();
    mockIsFocused = true;
    return onAgain.mock.calls.length;
  });
  expect(calls).toEqual([0, 0, 1, 1]);
});
