import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';

/** Keeps the screen on for a reason, until what it gives is called. */
export function keepAwake(reason: string): () => void {
  activateKeepAwakeAsync(reason).catch(() => {});
  return () => void deactivateKeepAwake(reason).catch(() => {});
}
