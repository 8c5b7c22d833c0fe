/** Those who want to know of one kind of happening, called in the order in which they came. */
export function createListeners<T = void>() {
  const listeners = new Set<(value: T) => unknown>();
  return {
    call(value: T) {
      for (const listener of [...listeners]) listener(value);
    },
    /** Waits for each before it calls the next. One that fails keeps nobody from being called. */
    async callInTurn(value: T) {
      for (const listener of [...listeners]) {
        try {
          await listener(value);
        } catch {}
      }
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
