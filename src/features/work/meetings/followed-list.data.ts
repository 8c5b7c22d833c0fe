import { useRef } from 'react';
import type { FlatList, NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

/** Who is no further from the end than this reads along. */
const NEAR_END = 48;

/** What a list needs that grows while it is read: it follows what is said as long as its end is in view. */
export function useFollowedList<Item>() {
  const list = useRef<FlatList<Item>>(null);
  const isAtEnd = useRef(true);
  const last = useRef({ offset: 0, height: 0 });
  const note = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentSize, layoutMeasurement, contentOffset } = nativeEvent;
    const [offset, { height }] = [contentOffset.y, contentSize];
    if (height - layoutMeasurement.height - offset < NEAR_END) isAtEnd.current = true;
    // Only a reader scrolls back, unless rows have turned out to be lower than the list took them for.
    else if (offset < last.current.offset && height === last.current.height) isAtEnd.current = false;
    last.current = { offset, height };
  };
  return {
    ref: list,
    onScroll: note,
    scrollEventThrottle: 100,
    // In screens. All rows that are kept ready are asked for with every word that is heard.
    windowSize: 5,
    // The list's own way to its end falls short of rows that it has not measured yet. Nothing scrolls past the end.
    onContentSizeChange: (_: number, height: number) => {
      if (isAtEnd.current) list.current?.scrollToOffset({ offset: height, animated: false });
    },
  };
}
