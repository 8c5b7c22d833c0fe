import type { IncomingMessage, ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { resolve } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { Talks } from './chats/talks';
import type { NextAnswer } from './controls';
import * as families from './families';
import { API, notFound, Problem, Raw, readBytes, sendAppFile, serverFor, urlOf } from './http';
import { startRealtime } from './realtime';
import { type Family, type Request, Site } from './site';
import { inLanguage } from './words/language';

const CORS = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Methods': 'GET, POST, PUT, PATCH, DELETE, OPTIONS',
  'Access-Control-Allow-Headers':
    'Authorization, Content-Type, Accept, Accept-Language, Range, X-Client, X-Client-Version, X-Request-Id, sentry-trace, baggage',
  'Access-Control-Max-Age': '600',
};

export type SiteOptions = {
  port?: number;
  /** Folder of the browser version to serve. */
  app?: string;
  /** Where the app is served instead; whoever opens a page of it here is led there. */
  appAt?: string;
  onPremises?: boolean;
  /** Other computers and phones may call it, too. */
  open?: boolean;
};

/** What the site says of an object that is gone, or not for this person. */
const CODES: Record<number, string> = { 403: 'FORBIDDEN', 404: 'NOT_FOUND' };

/** Tells what was called last, with the sign-ins, and takes orders; see `obey`. */
const ORDERS = '/__site';

type Answer = { status: number; body: unknown };
type Order = { do?: string; with?: unknown[] };

export async function startSite(options: SiteOptions = {}) {
  const app = options.app ? resolve(options.app) : null;
  const server = serverFor(receive);
  const realtime = startRealtime(server, {
    ownerOf: (token) => site.enterprise.tokens.get(String(token)) ?? null,
    refused: () => site.controls.socketsRefused,
  });
  const site = new Site(realtime, options.onPremises);
  const { controls } = site;
  for (const one of Object.values<Family>(families)) site.of(one);
  site.on(`POST ${ORDERS}`, { page: true, open: 'always' }, ({ body }) => obey(site, body as Order));
  const host = options.open ? '0.0.0.0' : '127.0.0.1';
  await new Promise<void>((done, fail) => server.once('error', fail).listen(options.port ?? 0, host, done));

  async function receive(request: IncomingMessage, response: ServerResponse) {
    const url = urlOf(request);
    const method = request.method ?? 'GET';
    for (const [name, value] of Object.entries(CORS)) response.setHeader(name, value);
    if (method === 'OPTIONS') return response.writeHead(204).end();
    if (url.pathname === ORDERS && !isByHand(request)) return response.writeHead(403).end();
    const call = { method, url, headers: request.headers, bytes: await readBytes(request) };
    if (url.pathname.startsWith(API)) return receiveCall(call, response);
    if (site.knows(call)) return send(await answerTo(call, null), response);
    if (app) return sendAppFile(app, url.pathname, response);
    if (options.appAt && request.headers.accept?.includes('text/html'))
      return response.writeHead(302, { Location: options.appAt + url.pathname + url.search }).end();
    response.writeHead(404).end();
  }

  async function receiveCall(call: Request, response: ServerResponse) {
    const { method, url, headers, bytes } = call;
    const path = url.pathname.slice(API.length);
    const planned = controls.take(method, path);
    if (planned?.delayMs) await wait(planned.delayMs);
    if (planned?.cut === 'before') return response.destroy();
    const answer = await answerTo(call, planned);
    const body = bytes.subarray(0, 100_000).toString('utf8');
    controls.requests.push({ method, path, headers, body, status: answer.status });
    if (planned?.cut === 'after') return response.destroy();
    return send(answer, response);
  }

  async function answerTo(call: Request, planned: NextAnswer | null): Promise<Answer> {
    try {
      if (planned?.status && planned.status >= 400)
        throw new Problem(
          planned.status,
          planned.code ?? CODES[planned.status] ?? 'ERROR',
          planned.message ?? '',
          planned.details,
        );
      return { status: 200, body: await site.answer(call) };
    } catch (error) {
      const problem = error instanceof Problem ? error : new Problem(500, 'INTERNAL', String(error));
      if (!(error instanceof Problem)) console.error(error);
      const { status, code, details } = problem;
      const message = inLanguage(call.headers['accept-language'], problem.message);
      return { status, body: { code, message, details } };
    }
  }

  return Object.assign(site, {
    origin: `http://localhost:${(server.address() as AddressInfo).port}`,
    /** Nearly every journey passes a conversation. */
    talks: site.of(Talks),
  });
}

export type RunningSite = Awaited<ReturnType<typeof startSite>>;

/** Whether somebody asks at this computer: neither another one does, nor a page that is open in its browser. */
const isByHand = ({ socket, headers }: IncomingMessage): boolean =>
  /^(::ffff:)?127\.|^::1$/.test(socket.remoteAddress ?? '') && !headers.origin;

/**
 * By hand, post {"do": "suspend", "with": ["…"]} to /__site for what `Controls` can do, and
 * {"do": "Assistant.paceMs", "with": [5]} to call or set anything of a family. The last calls come back.
 */
function obey(site: Site, { do: order = '', with: values = [] }: Order = {}) {
  const [member = '', name] = order.split('.').reverse();
  const family = name && (families as Record<string, Family>)[name];
  const target = (family ? site.of(family) : name ? {} : site.controls) as Record<string, unknown>;
  const known = target[member];
  if (order && known === undefined) throw notFound(`Nothing is called ${order}`);
  if (typeof known === 'function') known.apply(target, values);
  else if (order) target[member] = values[0];
  return site.controls.requests.slice(-50);
}

function send({ status, body }: Answer, response: ServerResponse) {
  if (body === undefined) return response.writeHead(204).end();
  if (!(body instanceof Raw)) {
    return response.writeHead(status, { 'Content-Type': 'application/json' }).end(JSON.stringify(body));
  }
  response.statusCode = body.status;
  response.setHeader('Content-Type', body.type);
  if (typeof body.send === 'function') return body.send(response);
  response.end(body.send);
}
