import { useRef } from 'react';
import type { LayoutChangeEvent, ScrollView } from 'react-native';
import { space } from '@/ui';

/**
 * Brings a row of a list into view that didn't open under somebody's finger. Its place may only follow, as it is drawn, or
 * as another row closes above it.
 */
export function useRowInView() {
  const scroller = useRef<ScrollView>(null);
  const tops = useRef(new Map<string, number>());
  const sought = useRef<string | null>(null);
  const scrollTo = (top: number) => scroller.current?.scrollTo({ y: top - space.l });
  return {
    scroller,
    seek: (key: string | null) => {
      sought.current = key;
      const top = tops.current.get(key ?? '');
      if (top !== undefined) scrollTo(top);
    },
    noteRow: (key: string, { nativeEvent }: LayoutChangeEvent) => {
      const { y } = nativeEvent.layout;
      // What is written in a row makes it higher, and moves nothing.
      const hasMoved = tops.current.get(key) !== y;
      tops.current.set(key, y);
      if (hasMoved && sought.current === key) scrollTo(y);
    },
  };
}
