import { createStore } from 'zustand';
import { storage } from '@/platform/storage';

const OPTED_OUT_KEY = 'vl.push.optedOut';

/** Whether the person switched notifications off in the app; null until the device was asked. */
export const optOut = createStore<boolean | null>(() => null);

export async function isOptedOut(): Promise<boolean> {
  const known = optOut.getState();
  if (known !== null) return known;
  const stored = (await storage.get(OPTED_OUT_KEY).catch(() => null)) === '1';
  // The person may have decided while the device was being asked.
  if (optOut.getState() === null) optOut.setState(stored, true);
  return optOut.getState() ?? stored;
}

export async function setOptedOut(optedOut: boolean): Promise<void> {
  optOut.setState(optedOut, true);
  await (optedOut ? storage.set(OPTED_OUT_KEY, '1') : storage.remove(OPTED_OUT_KEY)).catch(() => {});
}
