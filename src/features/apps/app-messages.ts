import type { EmbedToken } from '@/contracts/apps';
import type { LinkTarget } from '@/core/links/link-map';
import type { AppSurface } from './app-address';

/** What an app's page wants. */
export type AppRequest =
  | { kind: 'ready' | 'token' | 'changed' | 'close' | 'photo-field' | 'ignore' }
  | { kind: 'toast'; message: string; tone: 'info' | 'error' | 'success' }
  | { kind: 'title'; title: string }
  | { kind: 'route'; path: string }
  | { kind: 'navigate'; to: string | LinkTarget };

const LONGEST_TOAST = 300;
const LONGEST_TITLE = 80;

const IGNORE: AppRequest = { kind: 'ignore' };

type Fields = Record<string, unknown>;

function fieldsOf(text: string): Fields {
  try {
    return Object(JSON.parse(text));
  } catch {
    return {};
  }
}

/** Reads a message of an app's page. Some are only for a page, or only for a drawer. */
export function readAppMessage(text: string, surface: AppSurface): AppRequest {
  const message = fieldsOf(text);
  switch (message.type) {
    case 'vl:ready':
      return { kind: 'ready' };
    case 'vl:request-token':
      return { kind: 'token' };
    case 'vl:toast':
      return toastOf(message);
    case 'vl:changed':
      return { kind: 'changed' };
    case 'vl-native:photo-field':
      return { kind: 'photo-field' };
    case 'vl:close':
      return surface === 'drawer' ? { kind: 'close' } : IGNORE;
    default:
      return surface === 'page' ? pageRequestOf(message) : IGNORE;
  }
}

function toastOf({ message, tone }: Fields): AppRequest {
  if (typeof message !== 'string' || !message.trim()) return IGNORE;
  const isKnown = tone === 'error' || tone === 'success';
  return { kind: 'toast', message: message.slice(0, LONGEST_TOAST), tone: isKnown ? tone : 'info' };
}

function pageRequestOf({ type, title, path, to }: Fields): AppRequest {
  if (type === 'vl:title' && typeof title === 'string')
    return { kind: 'title', title: title.trim().slice(0, LONGEST_TITLE) };
  if (type === 'vl:route-changed' && typeof path === 'string' && path.startsWith('/')) return { kind: 'route', path };
  const place = type === 'vl:navigate' && placeOnSite(to);
  return place ? { kind: 'navigate', to: place } : IGNORE;
}

/** Where on the site a page wants to lead: a path, or a thing by its id. Never another site. */
function placeOnSite(to: unknown): string | LinkTarget | null {
  // A backslash counts as a slash in an address, and a line break not at all.
  if (typeof to === 'string') return /^\/(?![/\\\s])/.test(to) ? to : null;
  const { kind, id } = Object(to) as Fields;
  if (kind === 'file' || kind === 'apps') return { kind: 'web-only' };
  const isKnown = kind === 'conversation' || kind === 'task';
  return isKnown && typeof id === 'string' && id ? { kind, id } : null;
}

type Welcome = { locale: string; route: string | null; surface: AppSurface };

/** Tells a page who uses it, and lets it act for them. */
export const initMessage = ({ token, expiresAt, user, scopes }: EmbedToken, { locale, route, surface }: Welcome) => ({
  type: 'vl:init',
  token,
  expiresAt,
  user,
  enterprise: user.enterprise,
  scopes,
  theme: { mode: 'light' },
  locale,
  route,
  surface,
});

export const tokenMessage = ({ token, expiresAt }: EmbedToken) => ({ type: 'vl:token', token, expiresAt });

export type AppMessage = ReturnType<typeof initMessage> | ReturnType<typeof tokenMessage>;

/** The script that hands a text to a page on the phone. */
export function deliveryScript(text: string): string {
  // Older web views take these two for line ends, also inside of a text.
  const literal = JSON.stringify(text).replaceAll('\u2028', '\\u2028').replaceAll('\u2029', '\\u2029');
  return `window.__velmoraNativeBridge && window.__velmoraNativeBridge.receive(${literal}); true;`;
}

/** Runs in every page on the phone, and tells once that it takes photos: the camera needs the person's permission. */
export const PHOTO_FIELD_PROBE = `(() => {
  if (window.__vlPhotoFieldProbe) return;
  window.__vlPhotoFieldProbe = true;
  let watcher = null;
  const takesPhotos = ({ accept }) => !accept || accept.toLowerCase().includes('image');
  const check = () => {
    if (![...document.querySelectorAll('input[type="file"]')].some(takesPhotos)) return false;
    if (watcher) watcher.disconnect();
    if (window.ReactNativeWebView) window.ReactNativeWebView.postMessage('{"type":"vl-native:photo-field"}');
    return true;
  };
  if (check()) return;
  watcher = new MutationObserver(check);
  watcher.observe(document.documentElement, { childList: true, subtree: true });
})(); true;`;
