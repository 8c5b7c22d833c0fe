const listeners = new Set<() => void>();

/** A call signal says that the site knows something new about calls; whoever runs them asks the site what. */
export function noteCallSignal(): void {
  for (const listener of [...listeners]) listener();
}

export function onCallSignal(listener: () => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}
