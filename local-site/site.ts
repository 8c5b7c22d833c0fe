import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { resolve } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { Assistant } from './assistant';
import { Controls, type NextAnswer } from './controls';
import type { Enterprise, Person } from './enterprise';
import { Problem, parseBody, Raw, Routes, readBytes, sendAppFile } from './http';
import { Library } from './library';
import { type Realtime, startRealtime } from './realtime';
import { Reminders } from './reminders';
import { conversationRoutes } from './routes/conversations';
import { dictationRoutes } from './routes/dictation';
import { errorRoutes } from './routes/errors';
import { fileRoutes } from './routes/files';
import { groupRoutes } from './routes/groups';
import { knowledgeRoutes } from './routes/knowledge';
import { messageRoutes } from './routes/messages';
import { notificationRoutes } from './routes/notifications';
import { peopleRoutes } from './routes/people';
import { polishRoutes } from './routes/polish';
import { publicPage } from './routes/public-pages';
import { releaseRoutes } from './routes/releases';
import { reminderRoutes } from './routes/reminders';
import { sessionRoutes } from './routes/session';
import { settingsRoutes } from './routes/settings';
import { siteRoutes } from './routes/site-descriptor';
import { taskRoutes } from './routes/tasks';
import { uploadRoutes } from './routes/uploads';
import { sampleEnterprise, sampleTalks } from './sample-data';
import { sampleFiles, sampleSharedFiles } from './sample-files';
import { sampleReminders } from './sample-reminders';
import { Talks } from './talks';

const API = '/api/v1';
const CORS = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Methods': 'GET, POST, PUT, PATCH, DELETE, OPTIONS',
  'Access-Control-Allow-Headers':
    'Authorization, Content-Type, Accept, Accept-Language, X-Client, X-Client-Version, sentry-trace, baggage',
  'Access-Control-Max-Age': '600',
};
/** Served also while the site is suspended or demands a newer client. */
const ALWAYS_OPEN = ['/site', '/mobile/release-policy', '/errors/tunnel'];

export type SiteOptions = {
  port?: number;
  /** Folder of the browser version to serve. */
  app?: string;
  /** An on-premises site, as an enterprise runs it itself, in place of the maker's cloud site. */
  onPremises?: boolean;
  enterprise?: Enterprise;
};

/** What a family of addresses builds on. */
export type Site = Pick<Routes, 'on'> & {
  origin: string;
  onPremises: boolean;
  enterprise: Enterprise;
  realtime: Realtime;
  controls: Controls;
  talks: Talks;
  reminders: Reminders;
  library: Library;
  assistant: Assistant;
  personOf: (employeeId: string) => Person;
};

export async function startSite(options: SiteOptions = {}) {
  const enterprise = options.enterprise ?? sampleEnterprise();
  const routes = new Routes();
  const app = options.app ? resolve(options.app) : null;

  const server = createServer((request, response) => void answer(request, response));
  const realtime = startRealtime(server, {
    ownerOf: (token) => enterprise.tokens.get(String(token)) ?? null,
    refused: () => controls.socketsRefused,
  });
  const controls = new Controls({
    drop: realtime.drop,
    send: realtime.send,
    forget: (employeeId) => {
      for (const [token, owner] of enterprise.tokens) if (owner === employeeId) enterprise.tokens.delete(token);
    },
  });

  await new Promise<void>((done, fail) => server.once('error', fail).listen(options.port ?? 0, done));
  const talks = new Talks(enterprise.people, realtime.send);
  const site: Site = {
    on: routes.on.bind(routes),
    origin: `http://localhost:${(server.address() as AddressInfo).port}`,
    onPremises: options.onPremises ?? false,
    enterprise,
    realtime,
    controls,
    talks,
    reminders: new Reminders(realtime.send),
    library: new Library(),
    assistant: new Assistant(talks),
    personOf: (id) => {
      const person = enterprise.people.find((one) => one.id === id);
      if (!person) throw new Problem(404, 'NOT_FOUND', '成员不存在');
      return person;
    },
  };
  sampleTalks(site.talks, enterprise);
  sampleReminders(site.reminders, site.talks, enterprise);
  sampleSharedFiles(site.library);
  for (const { id } of enterprise.people) sampleFiles(site.library, id);
  for (const family of [
    siteRoutes,
    releaseRoutes,
    sessionRoutes,
    settingsRoutes,
    notificationRoutes,
    conversationRoutes,
    groupRoutes,
    reminderRoutes,
    peopleRoutes,
    errorRoutes,
    messageRoutes,
    knowledgeRoutes,
    taskRoutes,
    polishRoutes,
    dictationRoutes,
    fileRoutes,
    uploadRoutes,
  ])
    family(site);

  async function answer(request: IncomingMessage, response: ServerResponse) {
    const url = new URL(request.url ?? '/', 'http://site');
    for (const [name, value] of Object.entries(CORS)) response.setHeader(name, value);
    if (request.method === 'OPTIONS') return response.writeHead(204).end();
    const bytes = await readBytes(request);
    if (url.pathname === '/__site') return control(bytes, response);
    if (url.pathname.startsWith(API)) return answerCall(request, url, bytes, response);
    const page = publicPage(url.pathname, controls);
    if (page) return sendRaw(page, response);
    if (app) return sendAppFile(app, url.pathname, response);
    response.writeHead(404).end();
  }

  async function answerCall(request: IncomingMessage, url: URL, bytes: Buffer, response: ServerResponse) {
    const method = request.method ?? 'GET';
    const path = url.pathname.slice(API.length);
    const planned = controls.take(method, path);
    if (planned?.delayMs) await wait(planned.delayMs);
    if (planned?.cut === 'before') return request.socket.destroy();
    const { status, body } = await result(request, method, path, url.searchParams, bytes, planned);
    controls.requests.push({
      method,
      path,
      headers: request.headers,
      body: bytes.toString('utf8').slice(0, 100_000),
      status,
    });
    if (planned?.cut === 'after') return request.socket.destroy();
    if (body instanceof Raw) return sendRaw(body, response);
    if (body === undefined) return response.writeHead(204).end();
    response.writeHead(status, { 'Content-Type': 'application/json' }).end(JSON.stringify(body));
  }

  async function result(
    request: IncomingMessage,
    method: string,
    path: string,
    query: URLSearchParams,
    bytes: Buffer,
    planned: NextAnswer | null,
  ): Promise<{ status: number; body: unknown }> {
    try {
      if (planned?.status && planned.status >= 400)
        throw new Problem(planned.status, planned.code ?? 'ERROR', planned.message ?? '', planned.details);
      if (!ALWAYS_OPEN.includes(path)) refuseWhileClosed();
      const found = routes.find(method, path);
      if (!found) throw new Problem(404, 'NOT_FOUND', `No such address: ${method} ${path}`);
      const token = request.headers.authorization?.replace(/^Bearer /, '') ?? '';
      const owner = enterprise.tokens.get(token);
      if (!owner && !found.route.options.open) throw new Problem(401, 'UNAUTHENTICATED', '登录已过期，请重新登录');
      const { options: how, handle } = found.route;
      const body = how.bytes ? bytes : parseBody(bytes, how.body);
      const me = owner ? site.personOf(owner) : (undefined as never);
      const call = { me, token, params: found.params, query, body: body as never, headers: request.headers };
      return { status: 200, body: await handle(call) };
    } catch (error) {
      const problem = error instanceof Problem ? error : new Problem(500, 'INTERNAL', String(error));
      if (problem.status === 500 && !(error instanceof Problem)) console.error(error);
      const { status, code, message, details } = problem;
      return { status, body: { code, message, details } };
    }
  }

  function refuseWhileClosed() {
    if (controls.suspended !== null) throw new Problem(403, 'SITE_SUSPENDED', controls.suspended);
    if (controls.minimumVersion) throw new Problem(426, 'CLIENT_OUTDATED', '当前版本过旧，请更新后继续使用');
  }

  function control(bytes: Buffer, response: ServerResponse) {
    const order = JSON.parse(bytes.toString('utf8') || '{}') as { do?: string; with?: unknown[] };
    const action = (controls as unknown as Record<string, unknown>)[order.do ?? ''];
    if (typeof action === 'function') action.apply(controls, order.with ?? []);
    response.writeHead(200, { 'Content-Type': 'application/json' }).end(JSON.stringify(controls.requests.slice(-50)));
  }

  return {
    origin: site.origin,
    enterprise,
    controls,
    realtime,
    talks: site.talks,
    reminders: site.reminders,
    library: site.library,
    assistant: site.assistant,
    close: async () => {
      site.assistant.close();
      server.closeAllConnections();
      await realtime.close();
    },
  };
}

export type RunningSite = Awaited<ReturnType<typeof startSite>>;

function sendRaw({ type, send, status }: Raw, response: ServerResponse) {
  response.writeHead(status, { 'Content-Type': type });
  if (typeof send === 'function') return void send(response);
  response.end(send);
}
