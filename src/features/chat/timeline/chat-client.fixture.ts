import { QueryClient } from '@tanstack/react-query';
import type { ServerEvent } from '@/contracts/realtime';
import { ApiError, apiOver, type Method } from '@/core/http/client';
import { queryClient } from '@/core/query/query-client';
import { forgetSent, isWaiting } from '@/features/composer/drafts.data';
import { Outbox } from '@/features/conversations/sending/outbox.data';
import { Assistant } from '../../../../local-site/assistant/assistant';
import { type Talk, Talks } from '../../../../local-site/chats/talks';
import type { Person } from '../../../../local-site/enterprise';
import { Problem } from '../../../../local-site/http';
import { InProcessSite } from '../../../../local-site/in-process';
import { ChatEngine, type Reader } from './chat-engine.data';
import { grownOf } from './growing-messages';
import { type MessageTimeline, trimmed } from './message-timeline';

/** The local site's conversations inside this process, so that a test decides when each call and event arrives. */
export class TestSite extends InProcessSite {
  readonly clients: TestClient[] = [];
  readonly talks = this.of(Talks);
  readonly assistant = this.of(Assistant);

  constructor() {
    super((event, employeeIds) => {
      for (const client of this.clients) if (employeeIds?.includes(client.me.id)) client.hear(event);
    });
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
    this.outbox.onFound(forgetSent);
    this.outbox.isWaiting = isWaiting;
  }

  readonly api = apiOver((method, path, body) => this.call(method, path, body));

  readonly outbox = new Outbox(this.api);

  private async call(method: Method, path: string, body: unknown): Promise<unknown> {
    this.requests.push(`${method} ${path.replace(/^\/conversations\/[^/]+/, '')}`);
    try {
      if (!this.isOnline) throw new Error('offline');
      return await this.travel(() => this.site.ask(this.me, method, path, body));
    } catch (error) {
      if (error instanceof Problem) throw new ApiError(error.code, error.message, error.status);
      throw new ApiError('NETWORK', 'no answer', 0);
    }
  }

  receive(event: ServerEvent) {
    if (this.isOnline) for (const engine of this.engines) engine.onEvent(event);
  }

  /** The engine of a screen that is not open yet, and on which the whole conversation fits. */
  engineOf({ id }: Pick<Talk, 'id'>, reader: Partial<Reader> = {}, seen = Number.POSITIVE_INFINITY): ChatEngine {
    const tell = (message: string) => void this.told.push(message);
    const around = { client: this.cache, api: this.api, outbox: this.outbox, tell };
    const engine = new ChatEngine(id, around, { myId: this.me.id, windows: true, watches: true, ...reader });
    this.engines.push(engine);
    engine.actions.see(seen);
    return engine;
  }

  /** Leaves what the next start of the app finds. */
  restart() {
    for (const query of this.cache.getQueryCache().getAll())
      query.setData(trimmed(query.state.data as MessageTimeline));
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
export const textsOf = ({ state }: ChatEngine) => state.messages.map((message) => grownOf(message).content.text);
