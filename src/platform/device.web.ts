/** Facts about this browser, in place of a phone's. */
export const device = {
  appVersion: null as string | null,
  buildNumber: null as string | null,
  /** Tells this build from every other one, also of the same version: by its script, whose name says what is in it. */
  build: async (): Promise<string> => globalThis.document?.querySelector('script')?.src ?? '',
  apiLevel: '0',
  osRelease: null as string | null,
  brand: null as string | null,
  /** Preferred languages as BCP 47 tags, the first one preferred most. */
  languageTags: (): string[] => [...(globalThis.navigator?.languages ?? [])],
  /** Calls the listener when they have changed. */
  onLanguageTags(listener: () => void): () => void {
    window.addEventListener('languagechange', listener);
    return () => window.removeEventListener('languagechange', listener);
  },
  regionCode: (): string | null => new Intl.Locale(globalThis.navigator?.language || 'en').region ?? null,
  timeZone: (): string | null => Intl.DateTimeFormat().resolvedOptions().timeZone,
};
