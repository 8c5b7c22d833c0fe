import { loadCatalogues } from '@/i18n/catalogues';
import { createTranslator } from '@/i18n/translator';
import { matchLocale } from '@/i18n/ui-locale';

/** A text that the site writes, in the language that a caller asks for. */
export function inLanguage(acceptLanguage: string | undefined, text: string): string {
  const locale = matchLocale(`${acceptLanguage ?? ''},zh`.split(','));
  if (locale === 'zh-Hans') return text;
  const { server, interface: shared } = loadCatalogues[locale]();
  return createTranslator(server, shared).trMessage(text);
}
