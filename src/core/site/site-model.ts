import type { SiteDescriptor, SiteKind, SiteRegion } from '@/contracts/site';

/** A site that the app can talk to. Everything kept per site is kept under its `id`. */
export type Server = {
  id: string;
  kind: SiteKind;
  region: SiteRegion;
  displayName: string;
  /** Origin of the site's web application. */
  webUrl: string;
  /** Origin of the site's API. */
  apiUrl: string;
};

export type AddressProblem = 'empty' | 'invalid' | 'http-public';

export const CONNECT_SCHEME = 'velmora';

const MAINLAND_TIME_ZONES = [
  'Asia/Shanghai',
  'Asia/Chongqing',
  'Asia/Chungking',
  'Asia/Harbin',
  'Asia/Urumqi',
  'Asia/Kashgar',
  'PRC',
];

const PRIVATE_ENDINGS = ['.localhost', '.local', '.lan', '.internal', '.home', '.home.arpa'];

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;
const isRegion = (value: unknown): value is SiteRegion => value === 'hk' || value === 'cn';

export function parseHttpUrl(value: unknown): URL | null {
  if (typeof value !== 'string') return null;
  try {
    const url = new URL(value.trim());
    return url.protocol === 'http:' || url.protocol === 'https:' ? url : null;
  } catch {
    return null;
  }
}

export const isServer = (value: unknown): value is Server =>
  isRecord(value) &&
  typeof value.id === 'string' &&
  value.id !== '' &&
  (value.kind === 'cloud' || value.kind === 'on_prem') &&
  isRegion(value.region) &&
  typeof value.displayName === 'string' &&
  parseHttpUrl(value.webUrl) !== null &&
  parseHttpUrl(value.apiUrl) !== null;

/** Built into the app, and therefore with a name that the app translates. */
export const isCloudServer = (server: Server): boolean =>
  server.kind === 'cloud' && (server.id === 'hk' || server.id === 'cn');

/** Reads the maker's list of cloud sites. One bad entry spoils it all: half a list could hide somebody's site. */
export function parseServersJson(value: unknown): Server[] | null {
  if (!isRecord(value) || value.v !== 1 || !Array.isArray(value.servers) || !value.servers.length) return null;
  const servers = value.servers.map(parseListedServer);
  return servers.every((server) => server !== null) ? servers : null;
}

function parseListedServer(entry: unknown): Server | null {
  if (!isRecord(entry)) return null;
  const { id, region, displayName } = entry;
  const webUrl = parseHttpUrl(entry.webUrl);
  const apiUrl = parseHttpUrl(entry.apiUrl);
  if (webUrl?.protocol !== 'https:' || apiUrl?.protocol !== 'https:') return null;
  if (typeof id !== 'string' || !/^[a-z0-9-]{1,32}$/.test(id) || !isRegion(region)) return null;
  if (typeof displayName !== 'string' || !displayName.trim()) return null;
  return { id, kind: 'cloud', region, displayName: displayName.trim(), webUrl: webUrl.origin, apiUrl: apiUrl.origin };
}

export type DevicePlace = { regionCode: string | null; languageTags: string[]; timeZone: string | null };

/** The cloud site that probably serves whoever holds this device. */
export function defaultServerId({ regionCode, languageTags, timeZone }: DevicePlace): SiteRegion {
  if (regionCode?.toUpperCase() === 'CN') return 'cn';
  const language = languageTags[0]?.toLowerCase() ?? '';
  const simplified = language.startsWith('zh-hans') || language === 'zh-cn' || language === 'zh';
  return simplified && timeZone !== null && MAINLAND_TIME_ZONES.includes(timeZone) ? 'cn' : 'hk';
}

export const isIpv4 = (host: string): boolean =>
  /^\d{1,3}(\.\d{1,3}){3}$/.test(host) && host.split('.').every((group) => Number(group) <= 255);

/** Machines of a company's own network rarely have a certificate; anything public must. */
export function httpAllowedFor(host: string): boolean {
  const name = host.toLowerCase();
  if (isIpv4(name) || /^\[.*\]$/.test(name)) return true;
  return !name.includes('.') || PRIVATE_ENDINGS.some((ending) => name.endsWith(ending));
}

/** Makes an origin of what somebody typed. */
export function normalizeAddress(typed: string): { origin: string } | { problem: AddressProblem } {
  const text = typed.replace(/\s+/g, '');
  if (!text) return { problem: 'empty' };
  const hasScheme = /^[a-z][a-z0-9+.-]*:\/\//i.test(text);
  let url = parseHttpUrl(hasScheme ? text : `https://${text}`);
  // Read anew, since the first reading has dropped a port 443.
  if (!hasScheme && url && httpAllowedFor(url.hostname)) url = parseHttpUrl(`http://${text}`);
  if (!url?.hostname || url.username || url.password) return { problem: 'invalid' };
  if (url.protocol === 'http:' && !httpAllowedFor(url.hostname)) return { problem: 'http-public' };
  return { origin: url.origin };
}

/** A site can be reached with and without encryption under one id. Whoever changes from one to the other changes sites. */
export const isSameSite = (a: Server, b: Server): boolean => a.id === b.id && a.apiUrl === b.apiUrl;

export const knownServerAt = (origin: string, known: Server[]): Server | null =>
  known.find((server) => [server.webUrl, server.apiUrl].some((url) => parseHttpUrl(url)?.origin === origin)) ?? null;

export function serverIdFor(origin: string, known: Server[]): string {
  const listed = knownServerAt(origin, known);
  if (listed) return listed.id;
  const { hostname, port } = new URL(origin);
  const host = hostname.toLowerCase().replace(/^\[|\]$/g, '');
  return `site-${host}${port && `-${port}`}`.replace(/[^a-z0-9.-]+/g, '-');
}

/**
 * The app keeps talking to the address at which it found the site, whatever the site calls its own. Nor may just any
 * site pass for one of the maker's: those are listed.
 */
export function serverFromDescriptor(origin: string, descriptor: SiteDescriptor, known: Server[]): Server {
  const listed = knownServerAt(origin, known);
  if (listed) return { ...listed };
  return {
    id: serverIdFor(origin, known),
    kind: 'on_prem',
    region: descriptor.region,
    displayName: descriptor.displayName.trim() || descriptor.deploymentKey,
    webUrl: parseHttpUrl(descriptor.webUrl)?.origin ?? origin,
    apiUrl: origin,
  };
}

/** The site's address in a scanned code, a link or a typed text. */
export function connectAddressOf(text: string): string | null {
  const link = text.trim();
  const scheme = /^([a-z][a-z0-9+.-]*):/i.exec(link)?.[1]?.toLowerCase();
  if (scheme !== CONNECT_SCHEME) return parseHttpUrl(link) && link;
  const [path = '', ...query] = link.slice(scheme.length + 1).split('?');
  if (path.replace(/^\/+|\/+$/g, '') !== 'connect') return null;
  const address = new URLSearchParams(query.join('?')).get('url');
  return parseHttpUrl(address) && address!.trim();
}

/** The secure store takes no other characters in a key. */
export const tokenKeyFor = (siteId: string): string => `vl.session.${siteId.replace(/[^A-Za-z0-9._-]+/g, '_')}`;
