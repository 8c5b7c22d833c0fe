import type { Browser, Page } from '@playwright/test';
import { Cards } from '../local-site/cards/cards';
import type { Talk } from '../local-site/chats/talks';
import type { Person } from '../local-site/enterprise';
import { type RunningSite, startSite } from '../local-site/server';
import { Tasks } from '../local-site/tasks/tasks';
import { firstRowIn, launchBrowser, notedIn, openDevice, workOf } from './device';
import { figure } from './figures';

const COUNT = 300;
const ROUNDS = 11;

type Chat = { site: RunningSite; page: Page; talk: Talk; me: Person };

const titleOf = (number: number) => `第 ${number} 项`;

/** The assistant's chat with so many messages, or with as many cards, of which a few still wait. */
async function openAccount(browser: Browser, holds: 'messages' | 'cards'): Promise<Chat> {
  const site = await startSite({ app: 'build/browser' });
  const me = site.enterprise.people[0]!;
  const talk = site.talks.withAssistant(me);
  const cards = site.of(Cards);
  for (let number = 1; number <= COUNT; number++) {
    const title = titleOf(number);
    const values = { title, plannedEndAt: '2030-01-07T18:00' };
    if (holds === 'messages')
      site.talks.append(talk, { senderType: 'assistant', senderId: me.assistantId, content: { text: title } });
    else {
      const draft = cards.propose(talk, me, { objectType: 'task', title, values });
      if (Math.abs(number - COUNT + 10) > 3) cards.confirm(draft);
    }
  }
  site.talks.read(talk, me.id, talk.messages.length);
  const page = await openDevice(browser, site, me);
  await openTime({ site, page, talk, me });
  await page.waitForTimeout(5000);
  return { site, page, talk, me };
}

/** Milliseconds that the page works from the tap on the chat's row until its last message stands. */
async function openTime({ page }: Chat): Promise<number> {
  await page.goto('/chats');
  await firstRowIn(page);
  await page.waitForTimeout(2000);
  const worked = await workOf(page);
  // The list quotes the last message, too.
  const quoted = await page.getByText(titleOf(COUNT), { exact: true }).count();
  const before = await worked();
  await page.evaluate(
    async ([title, known]) => {
      document.querySelector<HTMLElement>('[role="button"][aria-label^="我的助理"]')!.click();
      while (
        [...document.querySelectorAll('[dir="auto"]')].filter((node) => node.textContent === title).length === known
      )
        await new Promise(requestAnimationFrame);
    },
    [titleOf(COUNT), quoted] as const,
  );
  return (await worked()) - before;
}

/** How many cards are drawn again when something happens to the object of the last one. */
async function drawnByOneEvent({ site, page, me }: Chat): Promise<number> {
  const before = (await notedIn(page)).drawnCards.length;
  const tasks = site.of(Tasks);
  const { id, revision: expectedRevision } = tasks.of(me).find(({ title }) => title === titleOf(COUNT))!;
  tasks.act(me, id, { action: 'update_progress', progressPercent: 50, actionId: 'bench', expectedRevision });
  await page.getByText('50%').waitFor();
  await page.waitForTimeout(2000);
  return new Set((await notedIn(page)).drawnCards.slice(before)).size;
}

async function measure() {
  const browser = await launchBrowser();
  const [messages, cards] = [await openAccount(browser, 'messages'), await openAccount(browser, 'cards')];
  // The shortest time is the least disturbed one.
  const best = { messages: Number.POSITIVE_INFINITY, cards: Number.POSITIVE_INFINITY };
  for (let round = 0; round < ROUNDS; round++) {
    best.messages = Math.min(best.messages, await openTime(messages));
    best.cards = Math.min(best.cards, await openTime(cards));
  }
  figure(`a chat with ${COUNT} messages opens in`, best.messages, ' ms');
  figure(`one with ${COUNT} cards against that`, best.cards / best.messages, ' times', { atMost: 1.3 });
  const asked = cards.site.controls.requests.length;
  await openTime(cards);
  await cards.page.waitForTimeout(3000);
  const reads = cards.site.controls.requests.slice(asked).filter(({ path }) => path.startsWith('/intents/'));
  figure('cards asked for when it opens', reads.length);
  figure('cards drawn by an event of work', await drawnByOneEvent(cards), '', { atMost: 1 });
  await browser.close();
}

void measure().then(() => process.exit(0));
