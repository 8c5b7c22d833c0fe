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
  /** How long the page was when the field was last in sight. */
  const length = useRef(0);
  const follow = (_width: number, height: number) => {
    const field = focusedField();
    if (!field) length.current = height;
    const view = page.current?.getNativeScrollRef();
    view?.measureInWindow((_x, viewY, _viewWidth, viewHeight) =>
      field?.measureInWindow((_fieldX, y, _fieldWidth, fieldHeight) => {
        const bottom = viewY + viewHeight;
        const before = y - (height - length.current);
        if (before >= bottom) return;
        length.current = height;
        const hidden = y + fieldHeight + AIR - bottom;
        if (hidden <= 0) return;
        top.current += hidden;
        // At once: to whoever writes, the field rests where it is.
        page.current?.scrollTo({ y: top.current, animated: false });
      }),
    );
  };
  return {
    onScroll: ({ nativeEvent }) => {
      top.current = nativeEvent.contentOffset.y;
    },
    scrollEventThrottle: 16,
    onContentSizeChange: follow,
  } satisfies ScrollViewProps;
}
