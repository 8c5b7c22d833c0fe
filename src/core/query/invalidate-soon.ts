import { hashKey, type QueryKey, useQueryClient } from '@tanstack/react-query';

/** The keys whose window is open. */
const waiting = new Set<string>();

/**
 * For events that come in bursts: the first call opens a window at whose end the key is fetched anew, and calls
 * within it add nothing, whichever screen they come from. Unlike a debounce this shows news in time however long the
 * burst lasts.
 */
export function useInvalidateSoon(queryKey: QueryKey, windowMs: number): () => void {
  const client = useQueryClient();
  return () => {
    const key = hashKey(queryKey);
    if (waiting.has(key)) return;
    waiting.add(key);
    setTimeout(() => {
      waiting.delete(key);
      void client.invalidateQueries({ queryKey });
    }, windowMs);
  };
}
