import { useSyncLayout } from '@legendapp/list/react-native';
import { useLayoutEffect, useRef, useSyncExternalStore } from 'react';
import type { View } from 'react-native';
import type { ChatMessageDto } from '@/contracts/messages';
import { grownOf, onGrown } from '../timeline/growing-messages';

/** A message on screen, with all that has been written of it by now. */
export const useGrown = (message: ChatMessageDto): ChatMessageDto =>
  useSyncExternalStore(onGrown, () => grownOf(message));

/**
 * For the view around a text that grows by itself. The list would hear only a moment later that a row has become higher,
 * when that covers the next one already; and asking it with every piece would cost as much as drawing the piece.
 */
export function useRoomFor(text: string) {
  const view = useRef<View>(null);
  const height = useRef(0);
  const measureRow = useSyncLayout();
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another text has another height
  useLayoutEffect(() => {
    view.current?.measure((_x, _y, _width, now) => {
      if (now !== height.current) measureRow();
      height.current = now;
    });
  }, [text, measureRow]);
  return view;
}
