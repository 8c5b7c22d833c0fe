import { useCallback, useEffect, useRef } from 'react';
import type { ScrollView } from 'react-native';

/** A `FlatList` or a `SectionList`, whose types don't say what they scroll with. */
type List = { getScrollResponder: () => unknown };

/** For a list that can be narrowed down, as its `ref`: whatever is looked for in it shows from its beginning. */
export function useFromTop(...wanted: readonly string[]) {
  const list = useRef<List>(null);
  const all = wanted.join('\n');
  // biome-ignore lint/correctness/useExhaustiveDependencies: looking for something else is what this waits for
  useEffect(() => {
    const scroller = list.current?.getScrollResponder() as ScrollView | undefined;
    scroller?.scrollTo({ y: 0, animated: false });
  }, [all]);
  return useCallback((one: List | null) => {
    list.current = one;
  }, []);
}
