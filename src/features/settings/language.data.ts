import { ensureChannel } from '@/core/push/subscription';
import { queryClient } from '@/core/query/query-client';
import { LOCALE_NAMES, setLocale, t, type UiLocale, useChosenLocale } from '@/i18n/locale';

/** The chosen language in its own words, or that the app follows the device. */
export function useLanguageName(): string {
  const chosen = useChosenLocale();
  return chosen ? LOCALE_NAMES[chosen] : t('跟随系统');
}

/** Null follows the device. Every screen is made anew meanwhile, also the one that asked for it. */
export async function chooseLanguage(locale: UiLocale | null): Promise<void> {
  await setLocale(locale);
  void ensureChannel();
  // The site wrote its texts in the language of before.
  await queryClient.invalidateQueries();
}
