import { type RefObject, useRef } from 'react';
import { type ScrollView, type ScrollViewProps, TextInput } from 'react-native';

/** What stays clear below the field. */
const AIR = 16;

/**
 * Spread on a page in which one writes below what others add to. While somebody does, the field stays in sight: what
 * comes above it would push it under the keyboard.
 */
export function useFieldInSight(page: RefObject<ScrollView | null>) {
  const top = useRef(0);
  const follow = () => {
    const view = page.current?.getNativeScrollRef();
    view?.measureInWindow((_x, viewY, _width, viewHeight) =>
      TextInput.State.currentlyFocusedInput()?.measureInWindow((_fieldX, y, _fieldWidth, height) => {
        const hidden = y + height + AIR - (viewY + viewHeight);
        if (hidden > 0) page.current?.scrollTo({ y: top.current + hidden });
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
