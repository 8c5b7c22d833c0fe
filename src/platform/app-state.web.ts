import { onTestSignal } from './test-signals';

export type AppActivity = 'active' | 'background';

const listeners = new Set<(activity: AppActivity) => void>();
let current: AppActivity = typeof document !== 'undefined' && document.hidden ? 'background' : 'active';

function change(next: AppActivity) {
  if (next === current) return;
  current = next;
  for (const listener of [...listeners]) listener(next);
}

if (typeof document !== 'undefined') {
  document.addEventListener('visibilitychange', () => change(document.hidden ? 'background' : 'active'));
}
onTestSignal('activity', change);

export const getAppActivity = (): AppActivity => current;

/** Calls the listener at every change between the foreground and the background. */
export function onAppActivity(listener: (activity: AppActivity) => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}
