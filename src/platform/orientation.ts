import { lockAsync, OrientationLock, unlockAsync } from 'expo-screen-orientation';

/** Turns the screen sideways until what it gives is called. A device that can't be turned stays as it is. */
export function turnSideways(): () => void {
  lockAsync(OrientationLock.LANDSCAPE).catch(() => {});
  return () => void unlockAsync().catch(() => {});
}
