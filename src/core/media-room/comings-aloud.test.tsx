import { act } from '@testing-library/react-native';
import { AccessibilityInfo } from 'react-native';
import { renderAppHook } from '@/core/render-app.fixture';
import { useComingsAloud } from './comings-aloud';

let mockInFront = true;
jest.mock('@/core/links/in-front', () => ({ useInFront: () => mockInFront }));

const TEXTS = { came: (who: string) => `+${who}`, left: (who: string) => `-${who}` };

test('who comes and goes is told, several at once, and later what nobody could hear', () => {
  jest.useFakeTimers();
  const say = jest.spyOn(AccessibilityInfo, 'announceForAccessibility').mockImplementation(() => {});
  const room = (names: string) => [...names].map((name) => ({ employeeId: name.toLowerCase(), name }));
  const { rerender } = renderAppHook(({ names, isConnected }) => useComingsAloud(room(names), isConnected, TEXTS), {
    names: 'A',
    isConnected: true,
  });
  const steps: [names: string, ms: number, isConnected?: boolean, isInFront?: boolean][] = [
    ['A', 9000],
    ['AB', 9000],
    // A bad line, and then many at once.
    ['A', 500],
    ['AB', 500],
    ['ABC', 500],
    ['ABCD', 9000],
    ['', 9000, false],
    ['ABC', 9000],
    ['ABCE', 9000, true, false],
    ['BCE', 9000],
  ];
  const heard = steps.map(([names, ms, isConnected = true, isInFront = true]) => {
    say.mockClear();
    mockInFront = isInFront;
    rerender({ names, isConnected });
    act(() => jest.advanceTimersByTime(ms));
    return say.mock.calls.flat().join();
  });
  expect(heard).toEqual(['', '+B', '', '', '', '+2 人', '', '-D', '', '+E, -A']);
  jest.useRealTimers();
});
