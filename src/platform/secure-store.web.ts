const PREFIX = 'secure:';

/** A browser has no encrypted store; what is kept here is as safe as the browser's own profile. */
export const secureStore = {
  get: async (key: string): Promise<string | null> => localStorage.getItem(PREFIX + key),
  set: async (key: string, value: string): Promise<void> => localStorage.setItem(PREFIX + key, value),
  remove: async (key: string): Promise<void> => localStorage.removeItem(PREFIX + key),
};
