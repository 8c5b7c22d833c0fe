import { createReadStream, existsSync, statSync } from 'node:fs';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import { extname, join, normalize } from 'node:path';
// Unlike `decodeURIComponent` it takes any address, also one that is broken.
import querystring from 'node:querystring';
import { pipeline } from 'node:stream/promises';
import type { z } from 'zod';
import { FILE_UPLOAD_MAX_BYTES } from '@/contracts/uploads';
import type { Person } from './enterprise';

/** A refusal, sent as the site's error body. */
export class Problem extends Error {
  constructor(
    readonly status: number,
    readonly code: string,
    message: string,
    readonly details?: unknown,
  ) {
    super(message);
  }
}

export const notFound = (message = '内容不存在或已被删除') => new Problem(404, 'NOT_FOUND', message);
export const forbidden = (message = '你没有权限进行此操作') => new Problem(403, 'FORBIDDEN', message);

/** Refuses a write on something that has changed since the person saw it; `latest` is what it is now. */
export function refuseStale(expectedRevision: unknown, latest: { revision: unknown }): void {
  if (expectedRevision !== latest.revision)
    throw new Problem(409, 'REVISION_CONFLICT', '内容已被其他人修改，请查看最新内容后重试', { latest });
}

/** Refuses a write on something that is over. */
export const alreadyOver = (message = '已经结束，不能再修改') => new Problem(409, 'TERMINAL_STATE', message);

/** An answer that is not JSON: a picture, a page, or a stream that `send` writes piece by piece. */
export class Raw {
  constructor(
    readonly type: string,
    readonly send: string | Buffer | ((response: ServerResponse) => void | Promise<void>),
    readonly status = 200,
  ) {}
}

export type Call<Body = unknown> = {
  me: Person;
  token: string;
  params: Record<string, string>;
  query: URLSearchParams;
  body: Body;
  headers: IncomingMessage['headers'];
  /** The site as the caller reaches it; addresses that are given out begin with it. */
  origin: string;
};

export type RouteOptions<S extends z.ZodType | undefined> = {
  /** Answered without a token; "always" also while the site is suspended or demands a newer client. */
  open?: boolean | 'always';
  /** The body is taken as it comes, not as JSON. */
  bytes?: boolean;
  body?: S;
  /** May be carried out again under the same action id, as it knows by itself what is done already. */
  repeatable?: boolean;
  /** A page for browsers, which stands outside of the API. */
  page?: boolean;
};

export const API = '/api/v1';

type Route = {
  method: string;
  segments: string[];
  /** What two routes for the same addresses share, whatever they call the parts. */
  shape: string;
  options: RouteOptions<z.ZodType | undefined>;
  handle: (call: Call<never>) => unknown;
};

const isName = (segment: string) => segment.startsWith(':');

export class Routes {
  /** "/tasks/requests" comes before "/tasks/:id", whoever added it first. */
  private readonly routes: Route[] = [];

  /** `on('GET /groups/:id', {}, ({ params }) => …)`; what the handler returns is sent as JSON, nothing as 204. */
  on<S extends z.ZodType | undefined = undefined>(
    address: string,
    options: RouteOptions<S>,
    handle: (call: Call<S extends z.ZodType ? z.output<S> : unknown>) => unknown,
  ): void {
    const [method = '', path = ''] = address.split(' ');
    const segments = `${options.page ? '' : API}${path}`.split('/');
    const shape = [method, ...segments.map((segment) => (isName(segment) ? ':' : segment))].join('/');
    if (this.routes.some((route) => route.shape === shape)) throw new Error(`${address} is answered already`);
    this.routes.push({ method, segments, shape, options, handle: handle as Route['handle'] });
    this.routes.sort((a, b) => a.segments.filter(isName).length - b.segments.filter(isName).length);
  }

  find(method: string, path: string): { route: Route; params: Record<string, string> } | null {
    const parts = path.split('/');
    for (const route of this.routes) {
      if (route.method !== method || route.segments.length !== parts.length) continue;
      const params: Record<string, string> = {};
      const fits = route.segments.every((segment, index) => {
        const part = querystring.unescape(parts[index] ?? '');
        if (!isName(segment)) return segment === part;
        params[segment.slice(1)] = part;
        return part !== '';
      });
      if (fits) return { route, params };
    }
    return null;
  }
}

/** A server for which every call stands by itself: one that is given up half-way gets no answer, and ends nothing else. */
export const serverFor = (answer: (request: IncomingMessage, response: ServerResponse) => Promise<unknown>) =>
  createServer((request, response) => {
    answer(request, response).catch((error) => {
      if (!request.destroyed) console.error(error);
      response.destroy();
    });
  });

/** What was asked for; the start, where that is no address at all. */
export function urlOf({ url = '/' }: IncomingMessage): URL {
  const site = 'http://site';
  return new URL(URL.canParse(url, site) ? url : '/', site);
}

export async function readBytes(request: IncomingMessage): Promise<Buffer> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request) {
    size += (chunk as Buffer).length;
    if (size > FILE_UPLOAD_MAX_BYTES) throw new Error('More than the site takes');
    chunks.push(chunk as Buffer);
  }
  return Buffer.concat(chunks);
}

/** The body as its schema reads it; a body that breaks a rule is refused with the list of what is wrong. */
export function parseBody(bytes: Buffer, schema: z.ZodType | undefined): unknown {
  let value: unknown;
  try {
    value = bytes.length ? JSON.parse(bytes.toString('utf8')) : undefined;
  } catch {
    throw new Problem(400, 'VALIDATION_FAILED', 'The body is not JSON');
  }
  if (!schema) return value;
  const result = schema.safeParse(value);
  if (result.success) return result.data;
  const details = result.error.issues.map(({ path, message }) => ({ path: path.join('.'), message }));
  throw new Problem(400, 'VALIDATION_FAILED', 'Validation failed', details);
}

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.json': 'application/json',
  '.png': 'image/png',
  '.gif': 'image/gif',
  '.bmp': 'image/bmp',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
  '.webp': 'image/webp',
  '.svg': 'image/svg+xml',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.pdf': 'application/pdf',
  '.txt': 'text/plain; charset=utf-8',
  '.md': 'text/markdown; charset=utf-8',
  '.mp4': 'video/mp4',
  '.mov': 'video/quicktime',
  '.mjs': 'text/javascript',
  '.wasm': 'application/wasm',
};

export const mimeOf = (name: string): string => TYPES[extname(name).toLowerCase()] ?? 'application/octet-stream';

/** Serves the browser version; a path without a file is one of the app's own screens. */
export function sendAppFile(folder: string, path: string, response: ServerResponse): Promise<void> {
  const asked = join(folder, normalize(querystring.unescape(path)));
  const isFile = asked.startsWith(folder) && existsSync(asked) && statSync(asked).isFile();
  const file = isFile ? asked : join(folder, 'index.html');
  const cache = file.includes('/_expo/') || file.includes('/assets/') ? 'max-age=31536000' : 'no-cache';
  response.writeHead(200, {
    'Content-Type': mimeOf(file),
    'Cache-Control': cache,
  });
  return pipeline(createReadStream(file), response);
}
