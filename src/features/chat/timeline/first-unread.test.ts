import { TestClient, TestSite, textsOf } from './chat-client.fixture';

beforeEach(() => void jest.useFakeTimers());
afterEach(() => void jest.useRealTimers());

const settle = () => jest.advanceTimersByTimeAsync(20);

function conversation(count: number, lastReadSeq?: number) {
  const site = new TestSite();
  const client = new TestClient(site);
  const talk = site.talkOf(count);
  return { site, client, talk, engine: client.engineOf(talk, { lastReadSeq }) };
}

test('a conversation shows once the first unread message is there, further back than a page', async () => {
  const { engine } = conversation(200, 80);
  const shown: string[] = [];
  engine.subscribe(() => void (engine.state.loading || shown.push(textsOf(engine)[0]!)));
  engine.open();
  await settle();
  expect(engine.state).toMatchObject({ firstUnreadSeq: 81, unreadCount: 120 });
  expect(new Set(shown)).toEqual(new Set(['m51']));
});

test('so it does when the read position is known only after the messages', async () => {
  const { client, engine } = conversation(200);
  engine.open();
  await settle();
  const release = client.holdNextAnswer();
  engine.setReader({ myId: client.me.id, lastReadSeq: 120 });
  await engine.onConnect();
  expect(engine.state.loading).toBe(true);
  release();
  await settle();
  expect(engine.state).toMatchObject({ loading: false, firstUnreadSeq: 121 });
});

test('only what comes while nobody watches is new', async () => {
  const { site, client, talk, engine } = conversation(10, 10);
  engine.open();
  await settle();
  site.say(talk, 'm11');
  await settle();
  expect(engine.state.firstUnreadSeq).toBeNull();

  client.isOnline = false;
  site.say(talk, 'm12');
  site.say(talk, 'm13');
  client.isOnline = true;
  await engine.onConnect();
  expect(engine.state).toMatchObject({ firstUnreadSeq: 12, unreadCount: 2 });
});
