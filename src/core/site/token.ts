import { useSyncExternalStore } from 'react';
import { createListeners } from '@/core/listeners';
import { secureStore } from '@/platform/secure-store';
import { tokenKeyFor } from './site-model';
import { getServer, onServerChange } from './site-store';

type Entry = { key: string; token: string | null };

let cache: Entry | null = null;
const changes = createListeners();

const currentKey = (): string => tokenKeyFor(getServer().id);

function keep(entry: Entry | null) {
  cache = entry;
  changes.call();
}

onServerChange((change) => {
  if (change === 'choice') keep(null);
});

/** The token of the site that is current at the call, also when another one is by the time of the answer. */
export async function getToken(): Promise<string | null> {
  const key = currentKey();
  if (cache?.key === key) return cache.token;
  const token = await secureStore.get(key).catch(() => null);
  if (currentKey() !== key) return token;
  // Somebody may have signed in or out while the store was being read.
  if (cache?.key === key) return cache.token;
  keep({ key, token });
  return token;
}

/** What is known without asking the store. */
export const peekToken = (): string | null => (cache?.key === currentKey() ? cache.token : null);

export const useToken = (): string | null => useSyncExternalStore(changes.add, peekToken, peekToken);

/** Takes the token off the device. Calls go on carrying it until it is set anew or the app ends. */
export async function forgetStoredToken(): Promise<void> {
  await getToken();
  await secureStore.remove(currentKey()).catch(() => {});
}

/** Rejects when a token can't be stored, and forgets it then: nobody shall be signed in by a failed sign-in. */
export async function setToken(token: string | null): Promise<void> {
  const entry = { key: currentKey(), token };
  keep(entry);
  if (token === null) return secureStore.remove(entry.key).catch(() => {});
  try {
    await secureStore.set(entry.key, token);
  } catch (error) {
    if (cache === entry) keep(null);
    throw error;
  }
}
