import { landingUrl } from '@/core/account/addresses';
import { CLIENT } from '@/core/http/client';
import { getServer } from '@/core/site/site-store';
import { getLocale } from '@/i18n/locale';
import { openExternal, openInAppBrowser } from '@/platform/browser';
import type { ReleasePolicy } from './release-policy';

/** Opens the store, or the maker's download page where there is none. */
export async function openUpdate(policy?: ReleasePolicy | null): Promise<void> {
  const store = policy?.storeUrls?.[CLIENT];
  const isOpen = store
    ? await openExternal(store).then(
        () => true,
        () => false,
      )
    : false;
  if (!isOpen) await openInAppBrowser(landingUrl(getLocale(), '/download', getServer().region)).catch(() => {});
}
