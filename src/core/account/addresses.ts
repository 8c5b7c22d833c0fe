import type { SiteRegion } from '@/contracts/site';
import { isUiLocale, WRITTEN_LOCALE } from '@/i18n/ui-locale';
import { buildConfig } from '@/platform/build-config';

export const LANDING_ORIGINS: Record<SiteRegion, string> = {
  hk: buildConfig.sites.hk.landing,
  cn: buildConfig.sites.cn.landing,
};

const LEGAL_PATHS = {
  terms: '/terms',
  privacy: '/privacy',
  'collection-statement': '/legal/collection-statement',
  'ai-services': '/legal/ai-services',
} as const;
export type LegalDoc = keyof typeof LEGAL_PATHS;

export const LEGAL_TITLES: Record<LegalDoc, string> = {
  terms: '用户协议',
  privacy: '隐私政策',
  'collection-statement': '个人信息收集声明',
  'ai-services': 'AI 服务说明',
};

export const isLegalDoc = (value: unknown): value is LegalDoc =>
  typeof value === 'string' && Object.hasOwn(LEGAL_PATHS, value);

export const landingOrigin = (region?: string): string => LANDING_ORIGINS[region === 'cn' ? 'cn' : 'hk'];

/** A page of the maker's public site in the language of the interface. */
export function landingUrl(locale: string, path: string, region?: string): string {
  const segment = isUiLocale(locale) ? locale : WRITTEN_LOCALE;
  return `${landingOrigin(region)}/${segment}${path.startsWith('/') ? '' : '/'}${path}`;
}

/** The documents are the same ones for every site. */
export const legalUrl = (locale: string, doc: LegalDoc): string => landingUrl(locale, LEGAL_PATHS[doc]);

export const forgotPasswordUrl = (webUrl: string): string => `${webUrl.replace(/\/+$/, '')}/forgot-password`;
