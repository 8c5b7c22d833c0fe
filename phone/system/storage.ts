import type { ExpoModules } from './expo';
import type { Part, System } from './system';

type Answer = (error: unknown, found?: unknown) => void;

/** What the device remembers for the app. */
export function storageModule({ device: { store }, later }: System): Part {
  const answer = (to: Answer, found?: unknown) => void later(() => to(null, found));
  return {
    multiGet: (keys: string[], to: Answer) =>
      answer(
        to,
        keys.map((key) => [key, store[key] ?? null]),
      ),
    multiSet: (pairs: [string, string][], to: Answer) => {
      Object.assign(store, Object.fromEntries(pairs));
      answer(to);
    },
    multiRemove: (keys: string[], to: Answer) => {
      for (const key of keys) delete store[key];
      answer(to);
    },
    getAllKeys: (to: Answer) => answer(to, Object.keys(store)),
  };
}

/** The same for secrets. */
export function secureStore({ device: { store } }: System): ExpoModules {
  return {
    ExpoSecureStore: {
      getValueWithKeyAsync: async (key: string) => store[`secure:${key}`] ?? null,
      setValueWithKeyAsync: async (value: string, key: string) => {
        store[`secure:${key}`] = value;
      },
      deleteValueWithKeyAsync: async (key: string) => {
        delete store[`secure:${key}`];
      },
    },
  };
}
