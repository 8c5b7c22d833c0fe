import { useIsLastItem, useSyncLayout } from '@legendapp/list/react-native';
import { useLayoutEffect, useSyncExternalStore } from 'react';
import type { ChatMessageDto } from '@/contracts/messages';
import { grownOf, onGrown } from '../timeline/growing-messages';

/** A message on screen, with all that has been written of it by now. */
export function useGrown(message: ChatMessageDto): ChatMessageDto {
  const now = useSyncExternalStore(onGrown, () => grownOf(message));
  const isLast = useIsLastItem();
  const measureRow = useSyncLayout();
  // The list hears by itself that a row got higher, but only once it has covered the next one for a moment.
  // biome-ignore lint/correctness/useExhaustiveDependencies: a longer text makes the row higher
  useLayoutEffect(() => {
    if (!isLast) measureRow();
  }, [now, isLast, measureRow]);
  return now;
}
