import { useIsFocused } from 'expo-router';
import { useSyncExternalStore } from 'react';
import { getAppActivity, onAppActivity } from '@/platform/app-state';

/** Whether somebody looks at this screen: no other one covers it, and the app is in the foreground. */
export function useInFront(): boolean {
  const activity = useSyncExternalStore(onAppActivity, getAppActivity);
  return useIsFocused() && activity === 'active';
}
