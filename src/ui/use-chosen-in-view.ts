import { useEffect, useRef } from 'react';
import type { LayoutChangeEvent, ScrollView } from 'react-native';

/** What stays in view of what stands before the chosen one, so that it can be found. */
const PEEK = 48;

/** Scrolls sideways to whichever of several things is chosen. Each tells `noteAt` where it stands. */
export function useChosenInView(chosen: string) {
  const scroller = useRef<ScrollView>(null);
  const places = useRef(new Map<string, number>());
  useEffect(() => {
    const x = places.current.get(chosen);
    if (x !== undefined) scroller.current?.scrollTo({ x: x - PEEK });
  }, [chosen]);
  return {
    scroller,
    noteAt: (value: string) => (event: LayoutChangeEvent) => {
      const { x } = event.nativeEvent.layout;
      places.current.set(value, x);
      if (value === chosen) scroller.current?.scrollTo({ x: x - PEEK, animated: false });
    },
  };
}
