import * as SecureStore from 'expo-secure-store';

/** Secrets, encrypted by the system. Keys hold letters, digits, ".", "-" and "_" only. */
export const secureStore = {
  get: (key: string): Promise<string | null> => SecureStore.getItemAsync(key),
  set: (key: string, value: string): Promise<void> => SecureStore.setItemAsync(key, value),
  remove: (key: string): Promise<void> => SecureStore.deleteItemAsync(key),
};
