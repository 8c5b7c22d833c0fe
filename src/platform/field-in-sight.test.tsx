import { renderHook } from '@testing-library/react-native';
import { type ScrollViewProps, TextInput } from 'react-native';
import { useFieldInSight } from './field-in-sight';

const at = (y: number, height: number) => ({
  measureInWindow: (tell: (...box: number[]) => void) => tell(0, y, 390, height),
});

test.each([
  ['that a new comment pushed under the keyboard', 580, [{ y: 256 }]],
  ['in sight', 400, []],
])('a page follows a field %s', (_, fieldY, expected) => {
  const scrolled: object[] = [];
  const page = { getNativeScrollRef: () => at(100, 500), scrollTo: (place: object) => scrolled.push(place) };
  const { result } = renderHook(() => useFieldInSight({ current: page as never }));
  const { onScroll, onContentSizeChange } = result.current as ScrollViewProps;
  jest.spyOn(TextInput.State, 'currentlyFocusedInput').mockReturnValue(at(fieldY, 60) as never);
  onScroll?.({ nativeEvent: { contentOffset: { x: 0, y: 200 } } } as never);
  onContentSizeChange?.(390, 900);
  expect(scrolled).toEqual(expected);
});
