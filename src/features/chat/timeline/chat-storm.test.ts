import type { ServerEvent } from '@/contracts/realtime';
import { type Random, randomOf } from '@/core/random.fixture';
import { isOptimistic } from '@/features/messages/message-model';
import type { Talk } from '../../../../local-site/chats/talks';
import type { Person } from '../../../../local-site/enterprise';
import { TestClient, TestSite } from './chat-client.fixture';
import { type ChatEngine, DRAW_EVERY_MS } from './chat-engine.data';

/** How many storms to play; more of them with STORMS=1000. */
const STORMS = Number(process.env.STORMS ?? 50);
const STEPS = 60;

beforeEach(() => void jest.useFakeTimers());
afterEach(() => void jest.useRealTimers());

const wait = (ms: number) => new Promise<void>((done) => void setTimeout(done, ms));

/** A device on a bad line: calls are late or cut, events are late or come again, until the weather calms down. */
class StormyClient extends TestClient {
  isCalm = false;
  engine: ChatEngine;
  private close: () => void;
  private connection = 0;
  private lastArrival = 0;
  /** A line that is back may bring events long before it takes a call. */
  private deafUntil = 0;
  private visits = 0;
  /** The messages that the device has heard of, or sent, and that had time to be drawn. */
  private heard = new Set<number>();
  private shown = { window: '', seqs: [] as number[] };

  constructor(
    site: TestSite,
    me: Person,
    private readonly talk: Talk,
    private readonly random: Random,
  ) {
    super(site, me);
    this.travel = (answer) => this.travelThroughStorm(answer);
    this.hear = (event) => this.hearThroughStorm(event);
    this.engine = this.engineOf(talk, { lastReadSeq: null });
    this.close = this.engine.open();
  }

  private async travelThroughStorm(answer: () => unknown) {
    const { random } = this;
    if (this.isCalm) return answer();
    await wait(random.below(1500));
    if (Date.now() < this.deafUntil || random.chance(0.08)) throw new Error('cut');
    const body = answer();
    await wait(random.below(1500));
    if (random.chance(0.08)) throw new Error('cut');
    return body;
  }

  /** One connection keeps its events in order; those under way when it ends are lost. */
  private hearThroughStorm(event: ServerEvent) {
    const { random, connection } = this;
    if (!this.isOnline) return;
    const deliver = (at: number) =>
      setTimeout(() => connection === this.connection && this.receive(event), at - Date.now());
    this.lastArrival = Math.max(this.lastArrival, Date.now() + (this.isCalm ? 0 : random.below(800)));
    deliver(this.lastArrival);
    const canComeAgain = event.type !== 'conversation.message.updated';
    if (canComeAgain && random.chance(0.1)) deliver(this.lastArrival + random.below(5000));
  }

  drop() {
    this.isOnline = false;
    this.connection += 1;
    this.deafUntil = Date.now() + this.random.below(30_000);
  }

  connect() {
    if (this.isOnline) return;
    this.isOnline = true;
    void this.engine.onConnect();
  }

  override receive(event: ServerEvent) {
    if (this.isOnline && event.type === 'conversation.message.created') this.expect(event.message.seq);
    super.receive(event);
  }

  private expect(seq: number) {
    const { heard } = this;
    setTimeout(() => heard.add(seq), DRAW_EVERY_MS + 5);
  }

  /** What has gone from the screen, or never came there, although nobody is fetching it. */
  lost(): { gone: number[]; missing: number[] } {
    const { messages, windowEpoch, hasMoreAfter, loading } = this.engine.state;
    const seqs = messages.filter((message) => !isOptimistic(message)).map(({ seq }) => seq);
    const window = `${this.visits}:${windowEpoch}`;
    const gone = window === this.shown.window ? this.shown.seqs.filter((seq) => !seqs.includes(seq)) : [];
    this.shown = { window, seqs };
    const isFetching = loading || this.engine.news.failure !== null || this.cache.isFetching() > 0;
    const [first = 0, last = 0] = [seqs[0], seqs.at(-1)];
    const isDue = (seq: number) => seq > first && (seq < last || (!hasMoreAfter && this.heard.has(seq)));
    const missing = this.talk.messages.map(({ seq }) => seq).filter((seq) => isDue(seq) && !seqs.includes(seq));
    return { gone, missing: isFetching ? [] : missing };
  }

  reopen() {
    this.close();
    this.visits += 1;
    this.heard = new Set();
    this.engines.length = 0;
    this.engine = this.engineOf(this.talk, { lastReadSeq: null });
    this.close = this.engine.open();
  }

  private async send(text: string) {
    await this.engine.actions.send({ text }).then(
      () => {
        const [stored, other] = this.talk.messages.filter(({ content }) => content.text === text);
        if (!other) this.expect(stored!.seq);
      },
      () => {},
    );
  }

  /** The site changes what was said already, such as the state of a card. */
  private change(messageId: string, state: string) {
    this.site.talks.patch(this.talk, messageId, { content: { state } });
  }

  /** Does something that a person or the weather may do. */
  act(name: string) {
    const { random, talk, engine } = this;
    const { actions } = engine;
    const deeds: (() => unknown)[] = [
      () => this.send(random.chance(0.3) ? 'ok' : name),
      () => this.send(name),
      () => this.site.say(talk, name, random.oneOf(this.site.enterprise.people)),
      () => this.site.assistant.answer(talk, this.me),
      () => this.change(random.oneOf(talk.messages.slice(-10)).id, name),
      () => actions.loadEarlier(),
      () => actions.loadLater(),
      () => actions.jumpToLatest(),
      () => actions.ensureLoaded(random.oneOf(talk.messages).id),
      () => actions.catchUp(),
      () => this.drop(),
      () => this.connect(),
      () => this.connect(),
      () => random.chance(0.3) && this.reopen(),
    ];
    random.oneOf(deeds)();
  }

  /** Reads the whole conversation, on a good line again. */
  async readAll() {
    this.isCalm = true;
    this.connect();
    // With nothing to show, people are asked to try again.
    if (this.engine.state.error) this.engine.actions.retry();
    await jest.advanceTimersByTimeAsync(60_000);
    await this.engine.actions.jumpToLatest();
    await jest.advanceTimersByTimeAsync(10_000);
    while (this.engine.state.hasMoreBefore) {
      await this.engine.actions.loadEarlier();
      await jest.advanceTimersByTimeAsync(10);
    }
  }
}

/** At no time is a message out of its place, on the screen twice, or lost. */
function check(client: StormyClient, seed: number) {
  const { messages } = client.engine.state;
  const misplaced = messages.filter(({ seq }, index) => seq <= (messages[index - 1]?.seq ?? 0));
  const named = messages.flatMap(({ content }) => (content.text?.startsWith(`${seed}:`) ? content.text : []));
  const twice = named.filter((text, index) => named.indexOf(text) !== index);
  const wrong = { misplaced, twice, ...client.lost() };
  expect({ seed, ...wrong }).toEqual({ seed, misplaced: [], twice: [], gone: [], missing: [] });
}

async function play(seed: number) {
  const random = randomOf(seed);
  const site = new TestSite();
  Object.assign(site.assistant, { paceMs: 400, pieceLength: 10 });
  const talk = site.talkOf(random.below(400) + 1);
  const clients = site.enterprise.people.slice(0, 2).map((me) => new StormyClient(site, me, talk, random));
  for (let step = 0; step < STEPS; step++) {
    random.oneOf(clients).act(`${seed}:${step}`);
    if (random.chance(0.005)) {
      // So much is said while nobody listens that nobody can catch up with it.
      for (const client of clients) client.drop();
      for (let n = 1; n <= 600; n++) site.say(talk, `${n} of 600`);
    }
    await jest.advanceTimersByTimeAsync(random.below(2000));
    for (const client of clients) check(client, seed);
  }
  for (const client of clients) {
    await client.readAll();
    const { messages } = client.engine.state;
    const readSeq = talk.seats.get(client.me.id)?.readSeq;
    expect({ seed, messages, readSeq }).toEqual({ seed, messages: talk.messages, readSeq: talk.messages.at(-1)?.seq });
  }
}

test('whatever the line does, both sides end with exactly what the site holds', async () => {
  for (let seed = 1; seed <= STORMS; seed++) await play(seed);
}, 600_000);
