/** Waits for the promise, but no longer than until the signal aborts. */
export async function waitUntil(signal: AbortSignal, promise: Promise<unknown>): Promise<void> {
  if (signal.aborted) return;
  await Promise.race([promise, new Promise((resolve) => signal.addEventListener('abort', resolve))]);
}

/** A signal for one call: it aborts when the time is over or when the caller gives up. `stop` ends the wait. */
export function limitTime(timeoutMs: number, caller?: AbortSignal): { signal: AbortSignal; stop: () => void } {
  const controller = new AbortController();
  const abort = () => controller.abort();
  const timer = setTimeout(abort, timeoutMs);
  caller?.addEventListener('abort', abort);
  if (caller?.aborted) abort();
  return {
    signal: controller.signal,
    stop() {
      clearTimeout(timer);
      caller?.removeEventListener('abort', abort);
    },
  };
}
