import { TestClient, TestSite, textsOf } from './chat-client.fixture';

beforeEach(() => void jest.useFakeTimers());
afterEach(() => void jest.useRealTimers());

const settle = (ms = 20) => jest.advanceTimersByTimeAsync(ms);
const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, index) => `m${from + index}`);

test('loads the newest page and pages back to the first message', async () => {
  const site = new TestSite();
  const client = new TestClient(site);
  const engine = client.engineOf(site.talkOf(120));
  expect(engine.state.loading).toBe(true);
  engine.open();
  await settle();
  expect(engine.state).toMatchObject({ loading: false, hasMoreBefore: true, pagedBack: false });
  expect(textsOf(engine)).toEqual(range(71, 120));
  await engine.actions.loadEarlier();
  await engine.actions.loadEarlier();
  await settle();
  expect(textsOf(engine)).toEqual(range(1, 120));
  expect(engine.state).toMatchObject({ hasMoreBefore: false, pagedBack: true });
});
