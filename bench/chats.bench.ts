import type { Browser, Page } from '@playwright/test';
import { sampleManyTalks } from '../local-site/chats/long-samples';
import { type RunningSite, startSite } from '../local-site/server';
import { firstRowIn, launchBrowser, notedIn, openDevice } from './device';
import { figure } from './figures';

const ROUNDS = 11;
const SIZES = [10, 500, 2000];

type Account = { site: RunningSite; page: Page; ownerId: string };

/** Opens the chats of a person with so many conversations, on a device that remembers them from now on. */
async function openAccount(browser: Browser, conversations: number): Promise<Account> {
  const site = await startSite({ app: 'build/browser' });
  const owner = site.enterprise.people.find(({ email }) => email === 'wei@example.com')!;
  sampleManyTalks(site.talks, site.enterprise, owner, conversations - site.talks.of(owner.id).length);
  const page = await openDevice(browser, site, owner);
  await page.goto('/chats');
  await firstRowIn(page);
  await page.waitForTimeout(5000);
  return { site, page, ownerId: owner.id };
}

/** Milliseconds from the start of the page until its rows stand, while the site keeps everybody waiting. */
async function firstScreen({ site, page }: Account): Promise<number> {
  site.controls.answerNext({ path: '*', delayMs: 2000, times: 100 });
  await page.goto('/chats', { waitUntil: 'commit' });
  const time = await firstRowIn(page);
  site.controls.answerNormally();
  return time;
}

/** The rows that are drawn when one of them gets a message. */
async function drawnByOneMessage({ site, page, ownerId }: Account): Promise<string[]> {
  await page.goto('/chats');
  await page.waitForTimeout(5000);
  const talk = site.talks.of(ownerId).find(({ type }) => type === 'direct')!;
  const senderId = [...talk.seats.keys()].find((id) => id !== ownerId)!;
  const before = (await notedIn(page)).drawnRows.length;
  site.talks.append(talk, { senderType: 'user', senderId, content: { text: '方案已更新' } });
  await page.getByText('方案已更新').first().waitFor();
  await page.waitForTimeout(1500);
  return (await notedIn(page)).drawnRows.slice(before);
}

async function measure() {
  const browser = await launchBrowser();
  const accounts: Account[] = [];
  for (const size of SIZES) accounts.push(await openAccount(browser, size));
  // The shortest time is the least disturbed one.
  const times = SIZES.map(() => Number.POSITIVE_INFINITY);
  for (let round = 0; round < ROUNDS; round++) {
    for (const [index, account] of accounts.entries()) {
      times[index] = Math.min(times[index]!, await firstScreen(account));
    }
  }
  for (const [index, size] of SIZES.entries()) {
    figure(`first screen, ${size} conversations`, times[index]!, ' ms');
    if (index)
      figure(`first screen, ${size} against ${SIZES[0]} conversations`, times[index]! / times[0]!, ' times', {
        atMost: 1.5,
      });
  }
  const drawn = await drawnByOneMessage(accounts.at(-1)!);
  figure('rows that a new message draws', new Set(drawn).size, '', { atMost: 1 });
  await browser.close();
}

void measure().then(() => process.exit(0));
