import { type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';

/**
 * For events that come in bursts: the first call opens a window at whose end the key is fetched anew, and calls
 * within it add nothing. Unlike a debounce this shows news in time however long the burst lasts.
 */
export function useInvalidateSoon(queryKey: QueryKey, windowMs: number): () => void {
  const client = useQueryClient();
  const timer = useRef<ReturnType<typeof setTimeout> | null>(null);

  useEffect(
    () => () => {
      if (timer.current) clearTimeout(timer.current);
      timer.current = null;
    },
    [],
  );

  return () => {
    timer.current ??= setTimeout(() => {
      timer.current = null;
      void client.invalidateQueries({ queryKey });
    }, windowMs);
  };
}
