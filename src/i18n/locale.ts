import { create } from 'zustand';
import { device } from '@/platform/device';
import { storage } from '@/platform/storage';
import { loadCatalogues } from './catalogues';
import { fill, type Params } from './fill';
import { createTranslator, type Translator } from './translator';
import { DEFAULT_UI_LOCALE, isUiLocale, matchLocale, type UiLocale, WRITTEN_LOCALE } from './ui-locale';

export { LOCALE_NAMES, UI_LOCALES, type UiLocale } from './ui-locale';

const STORAGE_KEY = 'vl.locale';

/** The best interface language for the languages that the device prefers. */
export function deviceLocale(): UiLocale {
  try {
    return matchLocale(device.languageTags());
  } catch {
    return DEFAULT_UI_LOCALE;
  }
}

/** A `chosen` of null follows the device. */
type LocaleState = { current: UiLocale; chosen: UiLocale | null };

const useLocaleStore = create<LocaleState>(() => ({ current: deviceLocale(), chosen: null }));

export const getLocale = (): UiLocale => useLocaleStore.getState().current;
/** Whether the texts of the site are shown as it wrote them. */
export const isWrittenLocale = (): boolean => getLocale() === WRITTEN_LOCALE;
export const getChosenLocale = (): UiLocale | null => useLocaleStore.getState().chosen;

/** For what depends on the language itself: the texts change without it (see `memo-cache.ts`). */
export const useLocale = (): UiLocale => useLocaleStore((state) => state.current);
export const useChosenLocale = (): UiLocale | null => useLocaleStore((state) => state.chosen);

/** Reads the stored choice; awaited before the first screen shows. */
export async function loadLocale(): Promise<UiLocale> {
  const stored = await storage.get(STORAGE_KEY).catch(() => null);
  if (isUiLocale(stored)) useLocaleStore.setState({ current: stored, chosen: stored });
  return getLocale();
}

/** Changes along with the device's languages while none is chosen, until the returned function is called. */
export const followDeviceLocale = (): (() => void) =>
  device.onLanguageTags(() => {
    if (!getChosenLocale()) useLocaleStore.setState({ current: deviceLocale() });
  });

/** Switches at once, then remembers the choice; null follows the device. */
export async function setLocale(chosen: UiLocale | null): Promise<void> {
  useLocaleStore.setState({ current: chosen ?? deviceLocale(), chosen });
  try {
    await (chosen ? storage.set(STORAGE_KEY, chosen) : storage.remove(STORAGE_KEY));
  } catch {
    // The choice holds until the app ends; there is nothing better to do.
  }
}

type Translators = { interface: Translator; server: Translator };
const translators = new Map<UiLocale, Translators>();

/** The translators of the current language; none in the one in which every text is written. */
function currentTranslators(): Translators | null {
  const locale = getLocale();
  if (locale === WRITTEN_LOCALE) return null;
  const known = translators.get(locale);
  if (known) return known;
  const texts = loadCatalogues[locale]();
  const made = {
    interface: createTranslator(texts.interface),
    server: createTranslator(texts.server, texts.interface),
  };
  translators.set(locale, made);
  return made;
}

/** A fixed text of the interface. Pass counts as numbers and everything else as text. */
export const t = (key: string, params?: Params): string =>
  currentTranslators()?.interface.tr(key, params) ?? fill(key, params);

/** A text that the site wrote in Chinese. `trusted` is for texts that nobody else can have written, such as reminders. */
export function tText(text: string | null | undefined, options?: { trusted?: boolean }): string {
  if (!text) return '';
  return currentTranslators()?.server.trMessage(text, options) ?? text;
}

/**
 * A word that is translated by what it is said of: a call is declined, an approval is rejected. The catalogues hold
 * such a word as "拒绝〔approval〕", and any other as it is.
 */
export function tOf(kind: string | undefined, text: string): string {
  const own = `${text}〔${kind}〕`;
  const shown = t(own);
  return shown === own ? tText(text) : shown;
}

/** A text of several lines that the site wrote in Chinese, translated line by line. */
export function tLines(text: string | null | undefined): string {
  if (!text) return '';
  return currentTranslators()?.server.trLines(text) ?? text;
}
