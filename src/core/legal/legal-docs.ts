import { type LegalDoc, landingUrl, legalUrl } from '@/core/account/addresses';
import { getLocale } from '@/i18n/locale';
import { openInAppBrowser } from '@/platform/browser';

/** Opens a legal document in the interface's language; rejects when no browser opens. */
export const openLegalDoc = (doc: LegalDoc) => openInAppBrowser(legalUrl(getLocale(), doc));

export const openSupport = () => openInAppBrowser(landingUrl(getLocale(), '/support'));
