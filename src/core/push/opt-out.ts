import { createStore } from 'zustand';
import { ownName } from '@/core/session/session';
import { storage } from '@/platform/storage';

/** The choice stays with who made it: a colleague may get the phone. */
const ownKey = (): string => ownName('vl.push.optedOut');

/** Whether each person switched notifications off in the app, as far as the device was asked. */
export const optOuts = createStore<Record<string, boolean>>(() => ({}));

/** Null until it is known of who is signed in. */
export const ownOptOut = (known = optOuts.getState()): boolean | null => known[ownKey()] ?? null;

export async function isOptedOut(): Promise<boolean> {
  const key = ownKey();
  if (optOuts.getState()[key] === undefined) {
    const stored = (await storage.get(key).catch(() => null)) === '1';
    // The person may have decided while the device was being asked.
    optOuts.setState((known) => ({ [key]: stored, ...known }));
  }
  return optOuts.getState()[key]!;
}

export async function setOptedOut(optedOut: boolean): Promise<void> {
  const key = ownKey();
  optOuts.setState({ [key]: optedOut });
  await (optedOut ? storage.set(key, '1') : storage.remove(key)).catch(() => {});
}
