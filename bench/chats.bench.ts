import { type Browser, chromium, type Page } from '@playwright/test';
import { rememberedBy } from '../journeys/fixtures';
import { sampleManyTalks } from '../local-site/chats/long-samples';
import { type RunningSite, startSite } from '../local-site/server';

const ROUNDS = 11;

/** What `watch-drawing.js` notes in the page. */
type Watched = { firstRowAt: number; drawnRows: string[] };
type Account = { site: RunningSite; page: Page; ownerId: string };

/** Opens the chats of a person with so many conversations, on a device that remembers them from now on. */
async function openAccount(browser: Browser, conversations: number): Promise<Account> {
  const site = await startSite({ app: 'build/browser-test' });
  const owner = site.enterprise.people.find(({ email }) => email === 'wei@example.com')!;
  sampleManyTalks(site.talks, site.enterprise, owner, conversations - site.talks.of(owner.id).length);
  const context = await browser.newContext({ baseURL: site.origin, viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  await page.goto('/');
  await page.evaluate((values) => Object.assign(localStorage, values), rememberedBy(site, owner));
  await page.addInitScript({ path: 'bench/watch-drawing.js' });
  await page.goto('/chats');
  await page.waitForFunction(() => localStorage['vl.query-cache:hk']?.includes('["conversations"]'));
  return { site, page, ownerId: owner.id };
}

/** Milliseconds from the start of the page until its rows stand, while the site keeps everybody waiting. */
async function firstScreen({ site, page }: Account): Promise<number> {
  site.controls.answerNext({ path: '*', delayMs: 2000, times: 100 });
  await page.goto('/chats', { waitUntil: 'commit' });
  const shown = await page.waitForFunction(() => (window as unknown as Watched).firstRowAt);
  site.controls.answerNormally();
  return Number(await shown.jsonValue());
}

/** The rows that are drawn when one of them gets a message. */
async function drawnByOneMessage({ site, page, ownerId }: Account): Promise<string[]> {
  await page.goto('/chats');
  await page.waitForTimeout(5000);
  const talk = site.talks.of(ownerId).find(({ type }) => type === 'direct')!;
  const senderId = [...talk.seats.keys()].find((id) => id !== ownerId)!;
  await page.evaluate(() => (window as unknown as Watched).drawnRows.splice(0));
  site.talks.append(talk, { senderType: 'user', senderId, content: { text: '方案已更新' } });
  await page.getByText('方案已更新').first().waitFor();
  await page.waitForTimeout(1500);
  return page.evaluate(() => (window as unknown as Watched).drawnRows);
}

async function measure() {
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM });
  const small = await openAccount(browser, 10);
  const large = await openAccount(browser, 500);
  const times = { small: [] as number[], large: [] as number[] };
  for (let round = 0; round < ROUNDS; round++) {
    times.small.push(await firstScreen(small));
    times.large.push(await firstScreen(large));
  }
  // The shortest time is the least disturbed one.
  const [few, many] = [Math.min(...times.small), Math.min(...times.large)];
  console.log(`first screen, 10 conversations: ${few.toFixed(0)} ms`);
  console.log(`first screen, 500 conversations: ${many.toFixed(0)} ms, ${(many / few).toFixed(2)} times as long`);
  const drawn = await drawnByOneMessage(large);
  console.log(`a new message draws ${new Set(drawn).size} row of 500, ${drawn.length} times`);
  await browser.close();
}

measure().then(() => process.exit(0));
