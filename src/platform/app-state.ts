import { AppState } from 'react-native';

export type AppActivity = 'active' | 'background';

const activityOf = (state: string): AppActivity => (state === 'background' ? 'background' : 'active');

export const getAppActivity = (): AppActivity => activityOf(AppState.currentState);

/** Calls the listener at every change between the foreground and the background. */
export function onAppActivity(listener: (activity: AppActivity) => void): () => void {
  let last = getAppActivity();
  const subscription = AppState.addEventListener('change', (state) => {
    const next = activityOf(state);
    if (next === last) return;
    last = next;
    listener(next);
  });
  return () => subscription.remove();
}
