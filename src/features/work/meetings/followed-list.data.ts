import { useRef } from 'react';
import type { FlatList, NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

/** Who is no further from the end than this reads along. */
const NEAR_END = 48;

/** What a list needs that grows while it is read: it follows what is said as long as its end is in view. */
export function useFollowedList<Item>() {
  const list = useRef<FlatList<Item>>(null);
  const isAtEnd = useRef(true);
  const offset = useRef(0);
  const note = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentSize, layoutMeasurement, contentOffset } = nativeEvent;
    if (contentSize.height - layoutMeasurement.height - contentOffset.y < NEAR_END) isAtEnd.current = true;
    // Only a reader scrolls back; on its own way to the end the list may be far from it.
    else if (contentOffset.y < offset.current) isAtEnd.current = false;
    offset.current = contentOffset.y;
  };
  return {
    ref: list,
    onScroll: note,
    scrollEventThrottle: 100,
    // In screens. All rows that are kept ready are asked for with every word that is heard.
    windowSize: 5,
    // The list's own way to its end falls short of rows that it has not measured yet. Nothing scrolls past the end.
    onContentSizeChange: (_: number, height: number) => {
      if (isAtEnd.current) list.current?.scrollToOffset({ offset: height });
    },
  };
}
