import { isCloudServer, parseHttpUrl, type Server } from '@/core/site/site-model';
import { t } from '@/i18n/locale';

/** A site's name as people read it; the names of the built-in sites are our own texts. */
export const serverLabel = (site: Server): string => (isCloudServer(site) ? t(site.displayName) : site.displayName);

/** The host by which people know the site. */
export function serverHost(site: Server): string {
  const address = isCloudServer(site) ? site.webUrl : site.apiUrl;
  return parseHttpUrl(address)?.host ?? address;
}
