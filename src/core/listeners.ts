/** Those who want to know of one kind of happening, called in the order in which they came. */
export function createListeners<T = void>() {
  const listeners = new Set<(value: T) => unknown>();
  return {
    call(value: T) {
      for (const listener of [...listeners]) listener(value);
    },
    /** Calls all at once and waits for each. One that fails keeps nobody from being called. */
    async callAndWait(value: T) {
      await Promise.allSettled([...listeners].map(async (listener) => listener(value)));
    },
    /** Returns what removes the listener again. */
    add(listener: (value: T) => unknown): () => void {
      const own = (value: T) => listener(value);
      listeners.add(own);
      return () => {
        listeners.delete(own);
      };
    },
  };
}
