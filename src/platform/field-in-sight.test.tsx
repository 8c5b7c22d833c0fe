import { renderHook } from '@testing-library/react-native';
import { type ScrollViewProps, TextInput } from 'react-native';
import { useFieldInSight } from './field-in-sight';

const at = (y: number, height: number) => ({
  measureInWindow: (tell: (...box: number[]) => void) => tell(0, y, 390, height),
});

test.each([
  ['follows a field that a new comment pushed under the keyboard', 580, [{ y: 256, animated: false }]],
  ['rests while the field is in sight', 400, []],
  ['rests while somebody reads elsewhere', 900, []],
])('a page %s', (_, fieldY, expected) => {
  const scrolled: object[] = [];
  const page = { getNativeScrollRef: () => at(100, 500), scrollTo: (place: object) => scrolled.push(place) };
  const { result } = renderHook(() => useFieldInSight({ current: page as never }));
  const { onScroll, onContentSizeChange } = result.current as ScrollViewProps;
  const focused = jest.spyOn(TextInput.State, 'currentlyFocusedInput').mockReturnValue(null as never);
  onContentSizeChange?.(390, 800);
  focused.mockReturnValue(at(fieldY, 60) as never);
  onScroll?.({ nativeEvent: { contentOffset: { x: 0, y: 200 } } } as never);
  onContentSizeChange?.(390, 900);
  expect(scrolled).toEqual(expected);
});
