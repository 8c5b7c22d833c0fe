import { type Random, randomOf } from '@/core/random.fixture';
import { leaveOwnStorage, ownStorage } from '@/core/session/own-storage';
import { sendDraft } from '@/features/composer/composer.data';
import { getDraft, useDrafts } from '@/features/composer/drafts.data';
import { restoreDrafts } from '@/features/composer/stored-drafts.data';
import type { Sending } from '@/features/conversations/sending/sending';
import type { Talk } from '../../../../local-site/chats/talks';
import { TestClient, TestSite } from './chat-client.fixture';
import type { ChatEngine } from './chat-engine.data';

/** How many storms to play; more of them with STORMS=1000. */
const STORMS = Number(process.env.STORMS ?? 50);
const STEPS = 40;

beforeEach(() => void jest.useFakeTimers());
afterEach(() => void jest.useRealTimers());

const wait = (ms: number) => new Promise<void>((done) => void setTimeout(done, ms));
const keptSendings = ownStorage<Sending[]>('vl.outbox');

/** Somebody who writes on a bad line, with an app that the system ends now and then. */
class Writer {
  readonly words: string[] = [];
  isCalm = false;
  private client!: TestClient;
  private engine!: ChatEngine;
  private close = () => {};

  constructor(
    private readonly site: TestSite,
    private readonly talk: Talk,
    private readonly random: Random,
  ) {}

  /** Starts the app with what its last run has left on the device. */
  async start() {
    const client = new TestClient(this.site);
    this.client = client;
    client.travel = (answer) => this.travel(client, answer);
    client.hear = (event) =>
      void setTimeout(() => client === this.client && client.receive(event), this.random.below(800));
    Object.assign(client.outbox, { keep: keptSendings.write });
    await restoreDrafts(client.me.id);
    client.outbox.restore((await keptSendings.takeUp(client.me.id)) ?? []);
    this.engine = client.engineOf(this.talk, { lastReadSeq: null });
    this.close = this.engine.open();
    void client.outbox.settleDoubts();
  }

  end() {
    leaveOwnStorage();
    this.close();
    this.client.engines.length = 0;
    this.client.outbox.clear();
    useDrafts.setState({ drafts: {}, sent: {} });
  }

  /** What an app has sent may arrive after its end. */
  private async travel(client: TestClient, answer: () => unknown) {
    const { random } = this;
    if (this.isCalm) return answer();
    await wait(random.below(800));
    if (random.chance(0.3)) throw new Error('cut');
    const body = answer();
    await wait(random.below(800));
    if (client !== this.client) return new Promise(() => {});
    if (random.chance(0.4)) throw new Error('cut');
    return body;
  }

  write = () => {
    const word = `word ${this.words.length}`;
    this.words.push(word);
    useDrafts.getState().patch(this.talk.id, ({ text }) => ({ text: text ? `${text}\n${word}` : word }));
  };

  press = () => {
    const { talk, engine } = this;
    void sendDraft({ key: talk.id, name: '' }, false, (text) => engine.actions.send({ text }));
  };

  private drop = () => {
    this.client.isOnline = false;
  };

  connect = () => {
    this.client.isOnline = true;
    void this.engine.onConnect();
    void this.client.outbox.settleDoubts();
  };

  private restart = async () => {
    this.end();
    await this.start();
  };

  private hearMany = () => {
    for (let count = 0; count < 70; count++) this.site.say(this.talk, 'news');
  };

  async act() {
    const { write, press, drop, connect, random } = this;
    const rare = random.oneOf([this.restart, this.restart, this.hearMany, press]);
    await random.oneOf([write, write, press, press, press, press, drop, connect, rare])();
  }

  /** All words, unless each is once with the site or in the field, in the order in which they were written. */
  misplaced(): string[] {
    const lines = [...this.talk.messages.map(({ content }) => content.text), getDraft(this.talk.id).text].join('\n');
    const all = lines.split('\n').filter((line) => this.words.includes(line));
    return all.join() === this.words.join() ? [] : all;
  }
}

async function play(seed: number) {
  const random = randomOf(seed);
  const site = new TestSite();
  const writer = new Writer(site, site.talkOf(1), random);
  await writer.start();
  for (let step = 0; step < STEPS; step++) {
    await writer.act();
    await jest.advanceTimersByTimeAsync(random.below(4000));
  }
  writer.isCalm = true;
  for (const happen of [writer.connect, writer.press]) {
    happen();
    await jest.advanceTimersByTimeAsync(60_000);
    expect({ seed, misplaced: writer.misplaced() }).toEqual({ seed, misplaced: [] });
  }
  writer.end();
}

test('whatever the line does, and however often the app ends, what somebody wrote arrives once or waits', async () => {
  for (let seed = 1; seed <= STORMS; seed++) await play(seed);
}, 600_000);
