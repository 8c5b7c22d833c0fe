import type { IncomingHttpHeaders } from 'node:http';
import type { ServerEvent } from '@/contracts/realtime';
import { Controls } from './controls';
import { Enterprise } from './enterprise';
import { type Call, Problem, parseBody, Routes } from './http';
import type { Realtime } from './realtime';

/**
 * A family of addresses: a class that answers them with `site.on(…)`, keeps their state, and begins with its samples.
 * There is one of each; `site.of(Talks)` gives it to other families and to tests. One that must end something has a
 * `close`, one whose maps and lists may hold something undone when the site starts again a `wake`. Its folder holds all that belongs to it; `families.ts` names it.
 */
export type Family<State extends object = object> = new (site: Site) => State;

export type Request = { method: string; url: URL; headers: IncomingHttpHeaders; bytes: Buffer };

export class Site {
  private readonly routes = new Routes();
  readonly on = this.routes.on.bind(this.routes) as Routes['on'];
  readonly enterprise = new Enterprise();
  readonly controls = new Controls(this);
  private readonly families = new Map<Family, object | 'starting'>();
  /** What each write answered, by its action id and by the name of its call. */
  private readonly written = new Map<string, unknown>();

  constructor(
    readonly realtime: Realtime,
    /** An on-premises site, as an enterprise runs it itself, in place of the maker's cloud site. */
    readonly onPremises = false,
  ) {}

  of<State extends object>(Family: Family<State>): State {
    const known = this.families.get(Family);
    if (known === 'starting')
      throw new Error(`${Family.name} is asked for by what it is built from: ask for it later, when a call comes`);
    if (known) return known as State;
    this.families.set(Family, 'starting');
    const state = new Family(this);
    this.families.set(Family, state);
    return state;
  }

  /** Everything that holds records, by its name. */
  get states(): Record<string, object> {
    const families = [...this.families].map(([Family, state]) => [Family.name, state]);
    return { Site: { written: this.written }, Enterprise: this.enterprise, ...Object.fromEntries(families) };
  }

  /** Tells everybody involved, on every device; null stands for everyone connected. */
  send(event: ServerEvent, employeeIds: (string | null | undefined)[] | null) {
    this.realtime.send(event, employeeIds && [...new Set(employeeIds.filter((id) => typeof id === 'string'))]);
  }

  knows({ method, url }: Pick<Request, 'method' | 'url'>): boolean {
    return this.routes.find(method, url.pathname) !== null;
  }

  answer({ method, url, headers, bytes }: Request): unknown {
    const found = this.routes.find(method, url.pathname);
    const { open = false, bytes: raw = false, repeatable = false, body: schema } = found?.route.options ?? {};
    if (open !== 'always') this.controls.refuseWhileClosed();
    if (!found) throw new Problem(404, 'NOT_FOUND', `No such address: ${method} ${url.pathname}`);
    const token = headers.authorization?.replace(/^Bearer /, '') ?? '';
    const owner = this.enterprise.tokens.get(token);
    if (!owner && !open) throw new Problem(401, 'UNAUTHENTICATED', '登录已过期，请重新登录');
    if (owner) this.enterprise.languages.set(owner, headers['accept-language']);
    const call: Call = {
      me: owner ? this.enterprise.personOf(owner) : (undefined as never),
      token,
      params: found.params,
      query: url.searchParams,
      body: raw ? bytes : parseBody(bytes, schema),
      headers,
      origin: `http://${headers.host}`,
    };
    const { actionId } = Object(call.body) as { actionId?: unknown };
    const callId = method === 'GET' ? undefined : headers['x-request-id'];
    const key = (id: unknown) => typeof id === 'string' && [owner, method, url.pathname, id].join(' ');
    const answer = () => found.route.handle(call as Call<never>);
    return this.once(key(callId), () => this.once(!repeatable && key(actionId), answer));
  }

  /** A write that comes again under its key gets the answer of before. A refused one may be tried anew. */
  private once(key: string | false, write: () => unknown): unknown {
    if (!key) return write();
    if (this.written.has(key)) return this.written.get(key);
    const answer = write();
    this.written.set(key, answer);
    if (answer instanceof Promise) answer.catch(() => this.written.delete(key));
    return answer;
  }

  async close() {
    for (const state of this.families.values()) await (state as { close?: () => unknown }).close?.();
    await this.realtime.close();
  }
}
