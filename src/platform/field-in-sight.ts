import { type RefObject, useRef } from 'react';
import type { ScrollView, ScrollViewProps } from 'react-native';
import { focusedField } from './text-field';

/** What stays clear below the field. */
const AIR = 16;

/**
 * Spread on a page in which one writes below what others add to. While somebody does, the field stays in sight: what
 * comes above it would push it under the keyboard. Whoever has scrolled away from it reads on where they are.
 */
export function useFieldInSight(page: RefObject<ScrollView | null>) {
  const top = useRef(0);
  const length = useRef(0);
  const follow = (_width: number, height: number) => {
    const grown = height - length.current;
    length.current = height;
    const view = page.current?.getNativeScrollRef();
    view?.measureInWindow((_x, viewY, _viewWidth, viewHeight) =>
      focusedField()?.measureInWindow((_fieldX, y, _fieldWidth, fieldHeight) => {
        const hidden = y + fieldHeight + AIR - (viewY + viewHeight);
        const wasInSight = hidden <= grown + AIR;
        if (hidden > 0 && wasInSight) page.current?.scrollTo({ y: top.current + hidden });
      }),
    );
  };
  return {
    onScroll: ({ nativeEvent }) => {
      top.current = nativeEvent.contentOffset.y;
    },
    onContentSizeChange: follow,
  } satisfies ScrollViewProps;
}
