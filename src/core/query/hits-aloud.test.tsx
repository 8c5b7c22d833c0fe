import { act } from '@testing-library/react-native';
import { AccessibilityInfo } from 'react-native';
import { renderAppHook } from '@/core/render-app.fixture';
import { useHitsAloud } from './hits-aloud';

test('a search is told once typing rests and its hits are known, and again only when that makes all the difference', () => {
  jest.useFakeTimers();
  const say = jest.spyOn(AccessibilityInfo, 'announceForAccessibility').mockImplementation(() => {});
  const { rerender } = renderAppHook(({ search, count }) => useHitsAloud(search, count), {
    search: '',
    count: 9 as number | null,
  });
  const steps: [search: string, count: number | null, ms: number][] = [
    ['张', 4, 500],
    ['张三', null, 3000],
    ['张三', 1, 3000],
    ['张三', 2, 3000],
    ['张三丰', 0, 3000],
    ['张三丰', 1, 3000],
    ['', 9, 3000],
    ['张三丰', 1, 3000],
  ];
  const heard = steps.map(([search, count, ms]) => {
    say.mockClear();
    rerender({ search, count });
    act(() => jest.advanceTimersByTime(ms));
    return say.mock.calls.flat().join();
  });
  expect(heard).toEqual(['', '', '1 个结果', '', '无匹配结果', '1 个结果', '', '1 个结果']);
  jest.useRealTimers();
});
