import { QueryClient } from '@tanstack/react-query';
import type { ServerEvent } from '@/contracts/realtime';
import { ApiError, type Method } from '@/core/http/client';
import { queryClient } from '@/core/query/query-client';
import { Assistant } from '../../../../local-site/assistant';
import type { Person } from '../../../../local-site/enterprise';
import { Problem, Routes } from '../../../../local-site/http';
import { conversationRoutes } from '../../../../local-site/routes/conversations';
import { messageRoutes } from '../../../../local-site/routes/messages';
import { sampleEnterprise } from '../../../../local-site/sample-data';
import { type Talk, Talks } from '../../../../local-site/talks';
import { ChatEngine, type Reader } from './chat-engine.data';
import type { ChatApi } from './pages.data';

const copy = <T>(value: T): T => (value === undefined ? value : structuredClone(value));

/** The local site's conversations inside this process, so that a test decides when each call and event arrives. */
export class TestSite {
  readonly enterprise = sampleEnterprise();
  readonly controls = { knowsWindows: true };
  readonly clients: TestClient[] = [];
  readonly talks = new Talks(this.enterprise.people, (event, employeeIds) => {
    for (const client of this.clients) if (employeeIds.includes(client.me.id)) client.hear(copy(event));
  });
  readonly assistant = new Assistant(this.talks);
  private readonly routes = new Routes();

  constructor() {
    const { enterprise, talks, assistant, controls } = this;
    const personOf = (id: string) => enterprise.people.find((person) => person.id === id)!;
    const parts = { on: this.routes.on.bind(this.routes), enterprise, talks, assistant, controls, personOf };
    conversationRoutes(parts);
    messageRoutes(parts);
  }

  /** A direct chat of the first two people, in which the second one has said `count` things. */
  talkOf(count: number, type: Talk['type'] = 'direct'): Talk {
    const [me, other] = this.enterprise.people as [Person, Person];
    const talk = this.talks.open({ type }, [me.id, other.id]);
    for (let n = 1; n <= count; n++) this.say(talk, `m${n}`);
    return talk;
  }

  say(talk: Talk, text: string, sender = this.enterprise.people[1]!) {
    return this.talks.append(talk, { senderType: 'user', senderId: sender.id, content: { text } });
  }

  answer(method: Method, address: string, me: Person, sent?: unknown): unknown {
    const { pathname, searchParams: query } = new URL(address, 'http://site');
    const found = this.routes.find(method, pathname);
    if (!found) throw new Error(`No such address: ${method} ${address}`);
    const body = found.route.options.body?.parse(sent) ?? sent;
    const call = { me, token: '', params: found.params, query, body: body as never, headers: {} };
    return copy(found.route.handle(call));
  }
}

/** One person's device. */
export class TestClient {
  readonly cache = new QueryClient({ defaultOptions: queryClient.getDefaultOptions() });
  readonly requests: string[] = [];
  readonly told: string[] = [];
  readonly engines: ChatEngine[] = [];
  isOnline = true;
  /** How a call travels to the site and its answer back. */
  travel = async (answer: () => unknown): Promise<unknown> => answer();
  /** How an event travels. */
  hear = (event: ServerEvent) => this.receive(event);

  constructor(
    readonly site: TestSite,
    readonly me: Person = site.enterprise.people[0]!,
  ) {
    site.clients.push(this);
  }

  readonly api: ChatApi = {
    get: <T>(path: string) => this.call<T>('GET', path),
    post: <T>(path: string, body?: unknown) => this.call<T>('POST', path, body),
  };

  private async call<T>(method: Method, path: string, body?: unknown): Promise<T> {
    this.requests.push(`${method} ${path.replace(/^\/conversations\/[^/]+/, '')}`);
    try {
      if (!this.isOnline) throw new Error('offline');
      return (await this.travel(() => this.site.answer(method, path, this.me, body))) as T;
    } catch (error) {
      if (error instanceof Problem) throw new ApiError(error.code, error.message, error.status);
      throw new ApiError('NETWORK', 'no answer', 0);
    }
  }

  receive(event: ServerEvent) {
    if (this.isOnline) for (const engine of this.engines) engine.onEvent(event);
  }

  /** The engine of a screen that is not open yet. */
  engineOf({ id }: Pick<Talk, 'id'>, reader: Partial<Reader> = {}): ChatEngine {
    const tell = (message: string) => void this.told.push(message);
    const around = { client: this.cache, api: this.api, tell };
    const engine = new ChatEngine(id, around, { myId: this.me.id, windows: true, ...reader });
    this.engines.push(engine);
    return engine;
  }

  /** Lets the next answer, as the site gives it at once, wait until the returned function is called. */
  holdNextAnswer(): () => void {
    let release = () => {};
    const released = new Promise<void>((done) => {
      release = done;
    });
    this.changeNext(async (answer) => {
      const body = answer();
      await released;
      return body;
    });
    return release;
  }

  /** Cuts the line before the next call reaches the site, or before its answer comes back. */
  cutNext(when: 'before' | 'after') {
    this.changeNext(async (answer) => {
      if (when === 'after') answer();
      throw new Error('cut');
    });
  }

  private changeNext(travel: TestClient['travel']) {
    const { travel: usual } = this;
    this.travel = (answer) => {
      this.travel = usual;
      return travel(answer);
    };
  }
}

/** The texts on the screen. */
export const textsOf = ({ state }: ChatEngine) => state.messages.map(({ content }) => content.text);
