import { knownServerAt, parseHttpUrl, type Server } from '@/core/site/site-model';
import { getServer, knownServers } from '@/core/site/site-store';

/** What a link of the site's web application, or any other link, means in the app. */
export type LinkTarget =
  | { kind: 'conversation'; id: string; messageId?: string }
  | { kind: 'meeting' | 'schedule' | 'task' | 'taskRequest' | 'file'; id: string }
  | { kind: 'project'; id: string; messageId?: string; page?: 'plan' | 'members'; taskId?: string }
  | { kind: 'app'; key: string; route?: string }
  | { kind: 'reminders' | 'projects' }
  /** A page of the own site that has no screen here, or a page of another maker. */
  | { kind: 'web-only' | 'web'; url: string }
  | { kind: 'other-server'; url: string; server: Server };

export function targetOf(href: string, site = getServer()): LinkTarget {
  const url = resolve(href, site.webUrl);
  if (!url) return { kind: 'web', url: site.webUrl };
  const isOwn = [site.webUrl, site.apiUrl].some((address) => parseHttpUrl(address)?.origin === url.origin);
  // Before every rule about paths: all sites have the same paths, and an id of another one means nothing here.
  const other = isOwn ? null : knownServerAt(url.origin, knownServers());
  if (other && other.id !== site.id) return { kind: 'other-server', url: url.href, server: other };
  return screenAt(url) ?? (isOwn ? appAt(url) : null) ?? { kind: isOwn ? 'web-only' : 'web', url: url.href };
}

function resolve(href: string, base: string): URL | null {
  try {
    return new URL(href, base);
  } catch {
    return null;
  }
}

const pathOf = (url: URL): string => url.pathname.replace(/\/+$/, '') || '/';

/** The one segment that follows the prefix, as written. */
const segmentAfter = (prefix: string, path: string): string | null =>
  path.startsWith(prefix) && /^[^/]+$/.test(path.slice(prefix.length)) ? path.slice(prefix.length) : null;

function screenAt(url: URL): LinkTarget | null {
  const path = pathOf(url);
  const query = (key: string) => url.searchParams.get(key) || undefined;
  const focus = query('focus');

  const meeting = segmentAfter('/meetings/', path) ?? (path === '/meetings' && focus);
  if (meeting) return { kind: 'meeting', id: meeting };

  const project = segmentAfter('/projects/', path);
  if (project) {
    const tab = query('tab');
    const page = tab === 'plan' || tab === 'members' ? tab : undefined;
    return { kind: 'project', id: project, messageId: focus, page, taskId: query('task') };
  }

  const conversation = query('c');
  const file = query('id');
  if (path === '/chat' && conversation) return { kind: 'conversation', id: conversation, messageId: query('m') };
  if (path === '/work/schedule' && focus) return { kind: 'schedule', id: focus };
  if (path === '/work/tasks' && focus) return { kind: query('tab') === 'requests' ? 'taskRequest' : 'task', id: focus };
  if (path === '/files/preview' && file && !query('source')) return { kind: 'file', id: file };
  if (path === '/work' && query('reminders')) return { kind: 'reminders' };
  if (path === '/projects') return { kind: 'projects' };
  return null;
}

function appAt(url: URL): LinkTarget | null {
  const key = segmentAfter('/apps/', pathOf(url));
  if (!key || key === 'authorize') return null;
  return { kind: 'app', key: decoded(key), route: url.searchParams.get('r') || undefined };
}

function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

/** The app's own route to a target; null for what opens outside or not at all. */
export function routeOf(target: LinkTarget): string | null {
  switch (target.kind) {
    case 'conversation':
      return `/chat/${encodeURIComponent(target.id)}${queryOf('m', target.messageId)}`;
    case 'meeting':
      return `/meetings/${encodeURIComponent(target.id)}`;
    case 'schedule':
      return `/schedules/${encodeURIComponent(target.id)}`;
    case 'task':
      return `/tasks/${encodeURIComponent(target.id)}`;
    case 'taskRequest':
      return `/tasks/requests/${encodeURIComponent(target.id)}`;
    case 'file':
      return `/files/${encodeURIComponent(target.id)}`;
    case 'project': {
      const space = `/project/${encodeURIComponent(target.id)}`;
      return target.page ? `${space}/${target.page}` : space + queryOf('focus', target.messageId);
    }
    case 'app':
      return appRoute(target.key, target.route);
    case 'reminders':
    case 'projects':
      return `/${target.kind}`;
    default:
      return null;
  }
}

const queryOf = (key: string, value: string | undefined): string =>
  value ? `?${key}=${encodeURIComponent(value)}` : '';

/** The route to a page inside an enterprise app; its first page needs no address. */
export const appRoute = (key: string, route?: string | null): string =>
  `/apps/${encodeURIComponent(key)}${queryOf('r', route && route !== '/' ? route : undefined)}`;
