import type { ServerEvent } from '@/contracts/realtime';
import { sendDraft } from '@/features/composer/composer.data';
import { EMPTY_DRAFT, sendPayload } from '@/features/composer/composer-rules';
import { forgetSent, getDraft, useDrafts } from '@/features/composer/drafts.data';
import { Outbox } from '@/features/conversations/sending/outbox.data';
import type { Sending } from '@/features/conversations/sending/sending';
import { TestClient, TestSite, textsOf } from './chat-client.fixture';

beforeEach(() => {
  jest.useFakeTimers();
  useDrafts.setState({ drafts: {}, sent: {} });
});
afterEach(() => void jest.useRealTimers());

const settle = (ms = 20) => jest.advanceTimersByTimeAsync(ms);

/** A chat with somebody who has said one thing, and a field to write in. */
async function chat() {
  const site = new TestSite();
  const client = new TestClient(site);
  const talk = site.talkOf(1);
  const open = () => {
    const engine = client.engineOf(talk);
    return { engine, close: engine.open() };
  };
  const first = open();
  await settle();
  const write = (text: string) => useDrafts.getState().patch(talk.id, { text });
  const press = () => sendDraft({ key: talk.id, name: '' }, false, (text) => first.engine.actions.send({ text }));
  const field = () => getDraft(talk.id).text;
  const stored = () => talk.messages.map(({ content }) => content.text);
  return { site, client, talk, ...first, open, write, press, field, stored };
}

/** The line goes just after the site took a message, and the words come back. */
async function sentWithoutAnswer() {
  const all = await chat();
  all.write('hello');
  all.client.travel = async (answer) => {
    all.client.isOnline = false;
    answer();
    throw new Error('cut');
  };
  await all.press();
  expect(all.field()).toBe('hello');
  all.client.isOnline = true;
  all.client.travel = async (answer) => answer();
  return all;
}

test('a message on its way shows in its conversation, whichever screen sent it', async () => {
  const { client, talk, engine, close, open, stored } = await chat();
  const release = client.holdNextAnswer();
  void engine.actions.send({ text: 'hello' });
  close();
  client.engines.length = 0;
  const { engine: next } = open();
  expect(textsOf(next)).toEqual(['m1', 'hello']);
  release();
  await settle();
  expect(textsOf(next)).toEqual(['m1', 'hello']);
  expect(next.state.messages.at(-1)?.id).toBe(talk.messages.at(-1)?.id);
  expect(stored()).toEqual(['m1', 'hello']);
});

test.each([
  { what: 'unchanged', now: 'hello', left: '' },
  { what: 'with more below', now: 'hello\nand more', left: 'and more' },
  { what: 'changed', now: 'hello there', left: 'hello there' },
])('at the next connection words that the site has leave the field; $what: "$left"', async ({ now, left }) => {
  const { client, engine, write, field } = await sentWithoutAnswer();
  write(now);
  await client.outbox.settleDoubts();
  await settle();
  expect(field()).toBe(left);
  expect(textsOf(engine)).toEqual(['m1', 'hello']);
});

test.each([
  { now: 'hello', sent: ['m1', 'hello'] },
  { now: 'hello\nand more', sent: ['m1', 'hello', 'and more'] },
  { now: 'hello there', sent: ['m1', 'hello', 'hello there'] },
])('sent again as $now, the site ends with $sent', async ({ now, sent }) => {
  const { engine, write, press, field, stored } = await sentWithoutAnswer();
  write(now);
  await engine.actions.send({ sticker: { pack: 'axiu', id: 'hi' } });
  await press();
  await settle();
  expect(stored().filter((text) => text !== '[表情] 嗨')).toEqual(sent);
  expect(textsOf(engine)).toEqual(stored());
  expect(field()).toBe('');
});

test('when more words fail than the site lacks, only those that it lacks come back', async () => {
  const { client, write, press, field, stored } = await sentWithoutAnswer();
  write('hello\nand more');
  client.travel = async (answer) => {
    if (client.requests.at(-1)?.startsWith('POST')) throw new Error('cut');
    return answer();
  };
  await press();
  expect(field()).toBe('and more');
  client.travel = async (answer) => answer();
  void press();
  await settle(10_000);
  expect(stored()).toEqual(['m1', 'hello', 'and more']);
  expect(field()).toBe('');
});

test('a quoted reply that comes back waits beside the next one, and is not said twice though the site has it', async () => {
  const { client, talk, engine, write, stored } = await chat();
  const quoting = (refId: string) => ({ kind: 'message', refId, title: 'Li' }) as const;
  const reply = (text: string) => {
    write(text);
    useDrafts.getState().patch(talk.id, { quote: quoting(text) });
  };
  const press = () =>
    sendDraft({ key: talk.id, name: '' }, false, (...parts) => engine.actions.send(sendPayload(...parts)));
  reply('no');
  client.travel = async (answer) => {
    client.isOnline = false;
    answer();
    throw new Error('cut');
  };
  const first = press();
  reply('yes');
  await first;
  expect(getDraft(talk.id)).toMatchObject({ text: 'yes', waiting: [{ text: 'no', quote: quoting('no') }] });

  client.isOnline = true;
  client.travel = async (answer) => answer();
  for (let count = 0; count < 2; count++) {
    void press();
    await settle(10_000);
  }
  expect(stored()).toEqual(['m1', 'no', 'yes']);
  expect(talk.messages.at(-1)?.content.quote).toEqual(quoting('yes'));
  expect(getDraft(talk.id)).toEqual(EMPTY_DRAFT);
});

test('a message that the socket brings while the site is asked for it in vain has not failed', async () => {
  const { client, write, press, field } = await chat();
  const events: ServerEvent[] = [];
  client.hear = (event) => void events.push(event);
  write('hello');
  client.travel = async (answer) => {
    if (client.requests.at(-1)?.startsWith('POST')) answer();
    else for (const event of events) client.receive(event);
    throw new Error('cut');
  };
  await press();
  expect(field()).toBe('');
});

test.each([
  { answer: 'comes only then', isHeard: false },
  { answer: 'is awaited, though the socket has told of it,', isHeard: true },
])('what the site has is found when the sign-in ends and its answer $answer', async ({ isHeard }) => {
  const { client, engine, close, write, field } = await chat();
  let kept: Sending[] = [];
  Object.assign(client.outbox, { keep: (sendings: Sending[]) => (kept = structuredClone(sendings)) });
  if (!isHeard) client.hear = () => {};
  const release = client.holdNextAnswer();
  void engine.actions.send({ text: 'hello' });
  await settle();
  const left = kept;
  close();
  client.outbox.clear();
  release();
  await settle();

  write('hello');
  client.outbox.restore(left);
  await client.outbox.settleDoubts();
  expect(field()).toBe('');
});

test('a message is found behind more news than one answer of the site holds', async () => {
  const { site, client, talk, write, press, field } = await chat();
  client.hear = () => {};
  for (let count = 0; count < 60; count++) site.say(talk, 'news');
  write('hello');
  client.cutNext('after');
  await press();
  expect(field()).toBe('');
});

test('what the site stores after the app has long given up on it is not sent again meanwhile', async () => {
  const { client, write, press, field, stored } = await chat();
  write('hello');
  client.travel = async (answer) => {
    client.travel = async (next) => next();
    setTimeout(answer, 12_000);
    await new Promise((done) => setTimeout(done, 10_000));
    throw new Error('given up');
  };
  void press();
  await settle(10_500);
  expect(field()).toBe('hello');
  void press();
  await settle(10_000);
  expect(stored()).toEqual(['m1', 'hello']);
});

test('what waits to be sent again doesn’t go out once its person has signed out', async () => {
  const { client, write, press, stored } = await chat();
  write('hello');
  client.cutNext('before');
  await press();
  void press();
  await settle();
  client.outbox.clear();
  await settle(10_000);
  expect(stored()).toEqual(['m1']);
});

test('words that something else than the site has taken come back', async () => {
  const { client, write, press, field, stored } = await chat();
  write('hello');
  client.travel = async () => ({});
  await press();
  expect(field()).toBe('hello');
  client.travel = async (answer) => answer();
  void press();
  await settle(10_000);
  expect(stored()).toEqual(['m1', 'hello']);
});

test('a conversation that is gone is asked about once', async () => {
  const { client, site, talk, field } = await sentWithoutAnswer();
  site.talks.remove(talk);
  const asked = client.requests.length;
  await client.outbox.settleDoubts();
  await client.outbox.settleDoubts();
  expect(client.requests.length).toBe(asked + 1);
  expect(field()).toBe('hello');
});

test('after a restart in the middle the site is asked, and takes nothing that it lacks', async () => {
  const { client, talk, engine, field, stored } = await chat();
  let kept: Sending[] = [];
  Object.assign(client.outbox, { keep: (sendings: Sending[]) => (kept = structuredClone(sendings)) });
  const left: { draft: string; sendings: Sending[] }[] = [];
  client.travel = async (answer) => {
    // The first message reaches the site, the second one doesn't.
    if (!left.length) answer();
    left.push({ draft: left.length ? 'second' : 'first', sendings: kept });
    return new Promise(() => {});
  };
  void engine.actions.send({ text: 'first' });
  void engine.actions.send({ text: 'second' });
  await settle();
  client.travel = async (answer) => answer();

  for (const { draft, sendings } of left) {
    const outbox = new Outbox(client.api);
    outbox.onFound(forgetSent);
    useDrafts.setState({ drafts: { [talk.id]: { ...EMPTY_DRAFT, text: draft } } });
    outbox.restore(sendings);
    void outbox.settleDoubts();
    await settle();
    expect(field()).toBe(draft === 'first' ? '' : 'second');
  }
  expect(stored()).toEqual(['m1', 'first']);
});

test.each([
  { next: 'is left alone', presses: false },
  { next: 'is sent again', presses: true },
])('what the site stores only after a restart, and $next, arrives once and leaves the field', async ({ presses }) => {
  const { site, client, talk, engine, close, write, field, stored } = await chat();
  let kept: Sending[] = [];
  Object.assign(client.outbox, { keep: (sendings: Sending[]) => (kept = structuredClone(sendings)) });
  client.travel = async (answer) => {
    setTimeout(answer, 3000);
    return new Promise(() => {});
  };
  void engine.actions.send({ text: 'hello' });
  await settle();
  close();
  client.isOnline = false;

  const restarted = new TestClient(site);
  write('hello');
  restarted.outbox.restore(kept);
  void restarted.outbox.settleDoubts();
  const screen = restarted.engineOf(talk);
  screen.open();
  await settle(500);
  if (presses) void sendDraft({ key: talk.id, name: '' }, false, (text) => screen.actions.send({ text }));
  await settle(10_000);
  expect(stored()).toEqual(['m1', 'hello']);
  expect(textsOf(screen)).toEqual(['m1', 'hello']);
  expect(field()).toBe('');
});

test('a clock that is hours off hides nothing that the site has', async () => {
  const { client, engine, stored } = await chat();
  jest.setSystemTime(Date.now() + 5 * 3_600_000);
  client.hear = () => {};
  client.cutNext('after');
  await engine.actions.send({ text: 'hello' });
  await settle();
  expect(textsOf(engine)).toEqual(stored());
});
