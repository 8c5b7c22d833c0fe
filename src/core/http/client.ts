import type { z } from 'zod';
import { ErrorAnswer } from '@/contracts/errors';
import { getServer } from '@/core/site/site-store';
import { getToken, peekToken } from '@/core/site/token';
import { limitTime } from '@/core/time-limit';
import { isWellFormed } from '@/core/url-part';
import { getLocale, t, tText } from '@/i18n/locale';
import { buildConfig } from '@/platform/build-config';
import { device } from '@/platform/device';
import { callHeaders, callOptions } from '@/platform/network';

export const CLIENT = 'android';
export const CLIENT_VERSION = device.appVersion ?? buildConfig.version ?? '0.0.0';

const TIMEOUT_MS = 20_000;

/** Every failed call to a site. `status` is 0 when no answer came; `message` is for people, in their language. */
export class ApiError extends Error {
  override name = 'ApiError';

  constructor(
    readonly code: string,
    message: string,
    readonly status: number,
    readonly details?: unknown,
  ) {
    super(message);
  }
}

/** What a person reads of a failed call: the site's own words, or the fallback when it was no call that failed. */
export const errorMessage = (error: unknown, fallback = t('操作失败')): string =>
  error instanceof ApiError ? error.message : fallback;

/** What an answer of the site can set off in the whole app. */
export type ApiHandlers = {
  unauthorized: (message: string | null) => void;
  /** Something has refused the sign-in that may not be the site. */
  doubted: () => void;
  outdated: () => void;
  suspended: (message: string | null) => void;
};

const handlers: Partial<ApiHandlers> = {};

export const setApiHandlers = (added: Partial<ApiHandlers>): void => void Object.assign(handlers, added);

/** The address of a path on the current site; `path` holds its query, encoded. */
export function apiUrl(path: string): string {
  const { apiUrl: origin } = getServer();
  if (path.startsWith('/api/')) return origin + path;
  return `${origin}/api/v1${path.startsWith('/') ? '' : '/'}${path}`;
}

const authorizationOf = (token: string | null): Record<string, string> =>
  token ? { Authorization: `Bearer ${token}` } : {};

export async function apiHeaders(extra: Record<string, string> = {}): Promise<Record<string, string>> {
  const token = await getToken();
  return {
    'X-Client': CLIENT,
    'X-Client-Version': CLIENT_VERSION,
    'Accept-Language': getLocale(),
    ...authorizationOf(token),
    ...callHeaders(),
    ...extra,
  };
}

/**
 * An id as one component of a path. Ids come from links, which anyone can write: one such as "../" must not
 * lead the user's token to another address.
 */
export function pathId(id: string): string {
  if (id === '' || id === '.' || id === '..' || !isWellFormed(id))
    throw new ApiError('NOT_FOUND', t('无法打开链接'), 404);
  return encodeURIComponent(id);
}

export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
export type RequestOptions = { timeoutMs?: number; signal?: AbortSignal };

/** Calls the site and gives the answer's JSON as it is: null when there is none, undefined for status 204. */
export async function request(
  method: Method,
  path: string,
  body?: unknown,
  { timeoutMs = TIMEOUT_MS, signal }: RequestOptions = {},
): Promise<unknown> {
  const siteId = getServer().id;
  const limit = limitTime(timeoutMs, signal);
  try {
    // Address and token are taken in the same step, or a switch would send one site's token to another.
    const url = apiUrl(path);
    const headers = await apiHeaders(body === undefined ? {} : { 'Content-Type': 'application/json' });
    const response = await fetch(url, {
      ...callOptions,
      method,
      headers,
      body: JSON.stringify(body),
      signal: limit.signal,
      // The token says who calls. A cookie could say that it is somebody else.
      credentials: 'omit',
    });
    if (response.status === 204) return undefined;
    if (response.ok) return await readAnswer(response, limit.signal);
    const answer = await readAnswer(response, limit.signal).catch(() => undefined);
    throw errorOf(response.status, answer, { siteId, headers });
  } catch (error) {
    throw error instanceof ApiError ? error : new ApiError('NETWORK', t('网络连接失败，请检查网络后重试'), 0);
  } finally {
    limit.stop();
  }
}

/**
 * The answer's JSON, or null when it is empty. Rejects what can't be read, or it would pass for an empty list: an answer
 * that broke off, which the phone's network layer hands over as if it were all, or the sign-in page of a hotel.
 */
async function readAnswer(response: Response, signal: AbortSignal): Promise<unknown> {
  const text = await response.text();
  return text.trim() || signal.aborted ? JSON.parse(text) : null;
}

/** What the app asks and tells a site, over any line that leads to one. */
export const apiOver = (ask: typeof request) => ({
  /** Reads a record. Its schema is named only for an answer, or the first rows would wait for all schemas to run. */
  async get<Read>(path: string, schema: () => z.ZodType<Read>, options?: RequestOptions): Promise<Read> {
    const answer = await ask('GET', path, undefined, options);
    // Compiling a reader for a kind of record takes longer than reading one. `listOf` does so once there are many.
    return schema().parse(answer, { jitless: true });
  },
  post: (path: string, body: unknown = {}) => ask('POST', path, body),
  put: (path: string, body: unknown = {}) => ask('PUT', path, body),
  patch: (path: string, body: unknown = {}) => ask('PATCH', path, body),
});

export const api = apiOver(request);

/**
 * The text for people. Of a refused input the site's first detail for them says more than its general message, but is
 * written in Chinese whatever the app speaks.
 */
function messageOf({ code, message, details }: ErrorAnswer): string {
  if (code === 'VALIDATION_FAILED' && Array.isArray(details)) {
    const messages: unknown[] = details.map((detail) => detail?.message);
    const chinese = messages.find((message) => typeof message === 'string' && /[\u4e00-\u9fff]/.test(message));
    if (typeof chinese === 'string') return tText(chinese);
  }
  return message?.trim() || t('系统繁忙，请稍后重试');
}

/** What was current when a call left: its site, and the headers with the user's token. */
type Sender = { siteId: string; headers: Record<string, string> };

/**
 * Makes the error of an answer and sets off what it means for the app, unless the site was left meanwhile. `answer` is
 * null for an empty one, and undefined for one that can't be read.
 */
export function errorOf(status: number, answer: unknown, { siteId, headers }: Sender): ApiError {
  const body = ErrorAnswer.parse(answer);
  // A site gives its reasons as a record. Anything else is the page of a gateway, which knows nothing of the site's things.
  const isSites = typeof answer === 'object' && answer !== null;
  if (getServer().id === siteId) {
    // Whoever has signed in again since has another token, of which a late answer says nothing.
    const isSignedIn = headers.Authorization && headers.Authorization === authorizationOf(peekToken()).Authorization;
    if (status === 401 && isSignedIn) {
      if (isSites) handlers.unauthorized?.(body.message || null);
      else handlers.doubted?.();
    }
    if ((status === 426 && answer !== undefined) || body.code === 'CLIENT_OUTDATED') handlers.outdated?.();
    if (body.code === 'SITE_SUSPENDED') handlers.suspended?.(body.message || null);
  }
  // What is too large for a gateway won't get past it next time either.
  const isRefusal = status < 500 && (isSites || status === 413);
  const code = body.code ?? (isRefusal ? 'ERROR' : 'INTERNAL');
  return new ApiError(code, messageOf(body), status, body.details ?? undefined);
}
