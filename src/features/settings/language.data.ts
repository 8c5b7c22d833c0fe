import { LOCALE_NAMES, t, useChosenLocale } from '@/i18n/locale';

/** The chosen language in its own words, or that the app follows the device. */
export function useLanguageName(): string {
  const chosen = useChosenLocale();
  return chosen ? LOCALE_NAMES[chosen] : t('跟随系统');
}
