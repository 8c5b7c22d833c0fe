import { parseHttpUrl } from '@/core/site/site-model';

/** "page" is an app with all it has, "drawer" only what it takes to handle one to-do. */
export type AppSurface = 'page' | 'drawer';

/** The part of the web that counts as an app. `path` begins and ends with a slash. */
export type AppScope = { origin: string; path: string };

export type AppPlace = {
  /** Origin of the site's web application, which the page may take messages from. */
  origin: string;
  locale: string;
  /** Where inside the app to begin. */
  route: string | null;
};

/** The address at which an app's page learns that it stands inside this app; null when the app's own is none. */
export function appPageUrl(entryUrl: string, { origin, locale, route }: AppPlace): string | null {
  const url = parseHttpUrl(entryUrl);
  if (!url) return null;
  url.searchParams.set('vl_embed', '1');
  url.searchParams.set('vl_origin', origin);
  url.searchParams.set('vl_locale', locale);
  if (route) url.searchParams.set('vl_route', route);
  url.searchParams.set('vl_host', 'native');
  return url.href;
}

/** An entry address names a folder, or a file in the folder. */
export function appScopeOf(entryUrl: string): AppScope | null {
  const url = parseHttpUrl(entryUrl);
  if (!url) return null;
  const path = url.pathname || '/';
  const folder = path.slice(0, path.lastIndexOf('/') + 1);
  const isFile = path.slice(folder.length).includes('.');
  return { origin: url.origin, path: path.endsWith('/') ? path : isFile ? folder : `${path}/` };
}

export function isInsideApp(address: string | null | undefined, scope: AppScope | null): boolean {
  const url = parseHttpUrl(address);
  if (!url || url.origin !== scope?.origin) return false;
  return `${url.pathname}/`.startsWith(scope.path);
}

/** Whether a message is the app's. The phone may tell no more of the sender than its origin. */
export const sentByApp = (sender: string | null | undefined, scope: AppScope | null): boolean =>
  Boolean(scope) && (sender === scope?.origin || isInsideApp(sender, scope));
