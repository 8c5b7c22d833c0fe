/** Those who want to know of one kind of happening, called in the order in which they came. */
export function createListeners<T = void>() {
  const listeners = new Set<(value: T) => void>();
  return {
    call(value: T) {
      for (const listener of [...listeners]) listener(value);
    },
    /** Returns what removes the listener again. */
    add(listener: (value: T) => void): () => void {
      const own = (value: T) => listener(value);
      listeners.add(own);
      return () => {
        listeners.delete(own);
      };
    },
  };
}
