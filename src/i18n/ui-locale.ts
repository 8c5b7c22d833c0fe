/** The interface languages. The code is written in Simplified Chinese, so that one needs no catalogue. */
export const UI_LOCALES = ['zh-Hans', 'zh-Hant', 'en'] as const;
export type UiLocale = (typeof UI_LOCALES)[number];

export const DEFAULT_UI_LOCALE: UiLocale = 'en';

/** Each in its own script, whatever the interface language is. */
export const LOCALE_NAMES: Record<UiLocale, string> = { 'zh-Hans': '简体中文', 'zh-Hant': '繁體中文', en: 'English' };

export const isUiLocale = (value: unknown): value is UiLocale => UI_LOCALES.some((locale) => locale === value);

/** The interface language for a device's preferred language tags: the first Chinese or English one decides. */
export function matchLocale(tags: readonly string[]): UiLocale {
  for (const tag of tags.map((entry) => entry.toLowerCase())) {
    if (tag.startsWith('zh')) return /hant|-tw|-hk|-mo/.test(tag) ? 'zh-Hant' : 'zh-Hans';
    if (tag.startsWith('en')) return 'en';
  }
  return DEFAULT_UI_LOCALE;
}
