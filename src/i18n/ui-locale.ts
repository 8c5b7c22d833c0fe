/** The interface languages. */
export const UI_LOCALES = ['zh-Hans', 'zh-Hant', 'en'] as const;
export type UiLocale = (typeof UI_LOCALES)[number];

/** The language in which the code and the site write, and which needs no catalogue. */
export const WRITTEN_LOCALE = 'zh-Hans' satisfies UiLocale;

export const DEFAULT_UI_LOCALE: UiLocale = 'en';

/** Each in its own script, whatever the interface language is. */
export const LOCALE_NAMES: Record<UiLocale, string> = { 'zh-Hans': '简体中文', 'zh-Hant': '繁體中文', en: 'English' };

/** Which languages name a month in their dates, as in "Mar 9", where the others number it, as in "03-09". */
export const NAMES_MONTHS: Record<UiLocale, boolean> = { 'zh-Hans': false, 'zh-Hant': false, en: true };

/** Which languages have longer words than Chinese, so that a column of labels has to be wider. */
export const HAS_LONG_WORDS: Record<UiLocale, boolean> = { 'zh-Hans': false, 'zh-Hant': false, en: true };

export const isUiLocale = (value: unknown): value is UiLocale => UI_LOCALES.some((locale) => locale === value);

/** The interface language for a device's preferred language tags: the first Chinese or English one decides. */
export function matchLocale(tags: readonly string[]): UiLocale {
  for (const tag of tags.map((entry) => entry.toLowerCase())) {
    if (tag.startsWith('zh')) return /hant|-tw|-hk|-mo/.test(tag) ? 'zh-Hant' : 'zh-Hans';
    if (tag.startsWith('en')) return 'en';
  }
  return DEFAULT_UI_LOCALE;
}
