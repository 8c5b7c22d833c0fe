/**
 * Asks when the browser's own "back" is about to leave a path, which stays until then. What the navigator does to the
 * history by itself ends at the path that it shows.
 */
export function holdBrowserBack(path: string, ask: () => void): () => void {
  const hold = (event: NavigateEvent) => {
    const isBack = event.navigationType === 'traverse' && new URL(event.destination.url).pathname !== path;
    if (!isBack || !event.cancelable) return;
    event.preventDefault();
    ask();
  };
  // Not every browser has it.
  window.navigation?.addEventListener('navigate', hold);
  return () => window.navigation?.removeEventListener('navigate', hold);
}
