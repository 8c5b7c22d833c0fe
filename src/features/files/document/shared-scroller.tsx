import { useEffect, useRef } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent, ScrollView, ScrollViewProps } from 'react-native';
import { oncePer } from '@/core/once-per';
import { SidewaysScroller } from '@/ui';
import type { Whole } from './blocks';

/** How far the pieces of something wide are scrolled, and the one under the finger, which the others follow. */
type Together = { x: number; leader: ScrollView | null; pieces: Set<ScrollView> };

const togetherIn = oncePer((_: Whole): Together => ({ x: 0, leader: null, pieces: new Set() }));

/** Only a browser knows of wheels. */
const byWheel = (lead: () => void) => ({ onWheel: lead });

/** Holds a piece of a table or of code that may be wider than the screen. All pieces move sideways together. */
export function SharedScroller({ whole, ...rest }: { whole: Whole } & ScrollViewProps) {
  const together = togetherIn(whole);
  const scroller = useRef<ScrollView>(null);
  useEffect(() => {
    const own = scroller.current!;
    together.pieces.add(own);
    return () => void together.pieces.delete(own);
  }, [together]);

  const lead = () => {
    together.leader = scroller.current;
  };
  const follow = () => scroller.current?.scrollTo({ x: together.x, animated: false });
  const onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    if (together.leader !== scroller.current) return;
    together.x = nativeEvent.contentOffset.x;
    for (const piece of together.pieces)
      if (piece !== together.leader) piece.scrollTo({ x: together.x, animated: false });
  };
  return (
    <SidewaysScroller
      ref={scroller}
      scrollEventThrottle={16}
      onTouchStart={lead}
      {...byWheel(lead)}
      onScroll={onScroll}
      onContentSizeChange={follow}
      {...rest}
    />
  );
}
