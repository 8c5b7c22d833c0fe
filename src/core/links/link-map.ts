import { knownServerAt, parseHttpUrl, type Server } from '@/core/site/site-model';
import { getServer, knownServers } from '@/core/site/site-store';
import { urlPart } from '@/core/url-part';
import { DETAIL_SCREENS, type DetailType, OWN_ROUTES, SCREENS, type Screen, type ScreenTarget } from './screens';

/** What a link of the site's web application, or any other link, means in the app. */
export type LinkTarget =
  | ScreenTarget
  /** A page of the own site that has no screen here. */
  | { kind: 'web-only' }
  | { kind: 'web'; url: string }
  | { kind: 'other-server'; url: string; server: Server };

export function targetOf(href: string, site = getServer()): LinkTarget {
  const url = resolve(href, site.webUrl);
  if (!url) return { kind: 'web', url: site.webUrl };
  const isOwn = [site.webUrl, site.apiUrl].some((address) => parseHttpUrl(address)?.origin === url.origin);
  // Before every rule about paths: all sites have the same paths, and an id of another one means nothing here.
  const other = isOwn ? null : knownServerAt(url.origin, knownServers());
  if (other && other.id !== site.id) return { kind: 'other-server', url: url.href, server: other };
  const screen = screenAt(url);
  if (screen && (isOwn || hasSiteId(screen))) return screen;
  return isOwn ? { kind: 'web-only' } : { kind: 'web', url: url.href };
}

const SITE_ID = /^[\da-f]{8}-(?:[\da-f]{4}-){3}[\da-f]{12}$/i;

/** The site may have further addresses. Anywhere else its paths are common words, such as "/projects/glove". */
const hasSiteId = (screen: ScreenTarget): boolean => 'id' in screen && SITE_ID.test(screen.id);

function resolve(href: string, base: string): URL | null {
  try {
    return new URL(href, base);
  } catch {
    return null;
  }
}

function screenAt(url: URL): ScreenTarget | null {
  const path = url.pathname.replace(/\/+$/, '') || '/';
  const query = Object.fromEntries([...url.searchParams].filter(([, value]) => value));
  for (const [kind, { web }] of Object.entries(SCREENS)) {
    for (const [pattern, read] of Object.entries(web)) {
      const parts = partsOf(path, pattern);
      const fields = parts && read({ ...query, ...parts });
      if (fields) return { kind, ...fields } as ScreenTarget;
    }
  }
  return null;
}

/** What stands in a path where the pattern has its `[part]`, as written; null when the pattern doesn't fit. */
function partsOf(path: string, pattern: string): Record<string, string> | null {
  const wanted = pattern.split('/');
  const given = path.split('/');
  const isPart = (text: string) => text.startsWith('[');
  const fits =
    wanted.length === given.length && wanted.every((text, at) => (isPart(text) ? given[at] : text === given[at]));
  if (!fits) return null;
  return Object.fromEntries(wanted.flatMap((text, at) => (isPart(text) ? [[text.slice(1, -1), given[at]!]] : [])));
}

export const fitsRoute = (path: string, route: string): boolean => partsOf(path, route) !== null;

/** The same for an address that may go on with a query. */
export const leadsTo = (address: string, route: string): boolean => fitsRoute(pathOf(address), route);

const ROUTES = [...OWN_ROUTES, ...Object.values(SCREENS).map(({ route }) => route)];
const WEB_PATHS = Object.values(SCREENS).flatMap(({ web }) => Object.keys(web));

/** Whether a path without its query is one of the app's own routes, and no page of the web application. */
export const isOwnRoute = (path: string): boolean =>
  ROUTES.some((route) => fitsRoute(path, route)) && !WEB_PATHS.some((page) => fitsRoute(path, page));

/** The app's own route to a target; null for what opens outside or not at all. */
export function routeOf(target: ScreenTarget): string;
export function routeOf(target: LinkTarget): string | null;
export function routeOf(target: LinkTarget): string | null {
  if (target.kind === 'web' || target.kind === 'web-only' || target.kind === 'other-server') return null;
  if (target.kind === 'project' && target.page) return filled(`/project/[id]/${target.page}`, { id: target.id });
  const { kind, ...fields } = target;
  const { route, params }: Screen<object> = SCREENS[kind];
  return filled(route, params?.(fields) ?? fields);
}

/** The object whose detail sheet shows what a target leads to. */
export function detailOf(target: LinkTarget): { type: DetailType; id: string } | null {
  const type = (Object.keys(DETAIL_SCREENS) as DetailType[]).find((one) => DETAIL_SCREENS[one] === target.kind);
  return type && 'id' in target ? { type, id: target.id } : null;
}

/** The paths at which somebody sees already what a target leads to. */
export function pathsTo(target: LinkTarget): string[] {
  if (target.kind === 'project' && target.taskId) return pathsTo({ kind: 'task', id: target.taskId });
  const detail = detailOf(target);
  const routes = [routeOf(target), detail && filled('/objects/[type]/[id]', detail)];
  return routes.flatMap((route) => (route ? [pathOf(route)] : []));
}

/** A route without its query. */
export const pathOf = (route: string): string => route.replace(/[?#].*$/s, '');

/** Writes the parameters into their places in a route, and those without a place behind it. */
function filled(route: string, params: Record<string, string | undefined>): string {
  let path = route;
  const query: string[] = [];
  for (const [name, value] of Object.entries(params)) {
    if (!value) continue;
    const written = urlPart(value);
    if (path.includes(`[${name}]`)) path = path.replace(`[${name}]`, () => written);
    else query.push(`${name}=${written}`);
  }
  return query.length ? `${path}?${query.join('&')}` : path;
}

/** The call that a link leads to. */
export function callIdOf(href: string | null): string | null {
  const value = href?.match(/[?&]call=([^&#]*)/)?.[1];
  try {
    return value ? decodeURIComponent(value) : null;
  } catch {
    return null;
  }
}
