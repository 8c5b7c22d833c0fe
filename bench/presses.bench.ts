// Presses and writes at random, and leaves screens in the middle of things, also on a broken line. An error that nobody
// catches ends the app on Android. `MINUTES=10 npm run bench -- presses` goes on for longer.
import { setTimeout as wait } from 'node:timers/promises';
import type { Browser, Page } from '@playwright/test';
import { sendSignal } from '../journeys/fixtures';
import type { Person } from '../local-site/enterprise';
import { type RunningSite, startSite } from '../local-site/server';
import { randomOf } from '../src/core/random.fixture';
import { launchBrowser, openDevice } from './device';
import { figure } from './figures';

const END = Date.now() + Number(process.env.MINUTES ?? 2) * 60_000;
const STEPS_PER_DEVICE = 150;
const WORDS = ['你好', '帮我写一份周报', '@', '12', '😀', '很长。'.repeat(100)];
const PAGES = ['chats', 'schedule', 'projects', 'me', 'reminders', 'chat/new-group', 'meetings/new', 'tasks/new'];
const { below, chance, oneOf } = randomOf(Date.now());

/** The middles of everything that a finger could reach now. */
const placesIn = (page: Page) =>
  page.evaluate(() =>
    [...document.querySelectorAll('a, button, input, textarea, [role]')].flatMap((one) => {
      const { x, y, width, height } = one.getBoundingClientRect();
      const place = { x: x + width / 2, y: y + height / 2, name: one.getAttribute('aria-label') ?? one.textContent };
      return one.contains(document.elementFromPoint(place.x, place.y)) ? place : [];
    }),
  );

type Step = (page: Page, site: RunningSite) => Promise<unknown>;

const press: Step = async (page) => {
  const { x, y, name } = oneOf(await placesIn(page));
  await page.mouse.click(x, y);
  return name;
};
const write: Step = async (page) => {
  await page.keyboard.insertText(oneOf(WORDS));
  await page.keyboard.press('Enter');
};
const goBack: Step = async (page) => {
  await page.goBack({ waitUntil: 'commit', timeout: 1000 });
  if (page.url() === 'about:blank') await page.goForward();
};
const follow: Step = (page) => sendSignal(page, 'link', `velmora://${oneOf(PAGES)}`);
const loseLine: Step = async (page) => {
  await page.context().setOffline(true);
  await wait(below(2000));
  await page.context().setOffline(false);
};
const breakAnswers: Step = async (_, { controls }) => {
  controls.dropSockets();
  controls.answerNext({
    path: '*',
    times: 3,
    ...oneOf([{ status: 500 }, { cut: 'after' as const }, { delayMs: 2000 }]),
  });
};
const STEPS = { press, write, goBack, follow, loseLine, breakAnswers };
const OFTEN: (keyof typeof STEPS)[] = [...Array(12).fill('press'), 'write', 'write', 'goBack', 'goBack', 'follow'];

/** Uses one device after the other until the time is up, and gives the number of steps. */
async function use(browser: Browser, site: RunningSite, owner: Person, onError: (told: string) => void) {
  let steps = 0;
  while (Date.now() < END) {
    const page = await openDevice(browser, site, owner, { watched: false });
    const done: string[] = [];
    page.on('pageerror', (error) => onError(`${error.message}, after ${done.slice(-10).join(', ')}`));
    await page.goto('/');
    // The browser's icons have to be there before the line breaks.
    await page.getByRole('button').first().waitFor();
    await page.evaluate(async () => void (await document.fonts.ready));
    for (let step = 0; step < STEPS_PER_DEVICE && Date.now() < END; step++, steps++) {
      const name = chance(0.95) ? oneOf(OFTEN) : oneOf(['loseLine', 'breakAnswers'] as const);
      // There may be nothing to press, or nowhere to go back to.
      const what = await STEPS[name](page, site).catch(() => 'nothing');
      done.push(typeof what === 'string' ? `${name} "${what.slice(0, 20)}"` : name);
      await wait(below(300));
    }
    await page.close();
  }
  return steps;
}

async function measure() {
  const browser = await launchBrowser();
  const site = await startSite({ app: 'build/browser' });
  const errors: string[] = [];
  const people = site.enterprise.people.slice(0, 2);
  const steps = await Promise.all(people.map((one) => use(browser, site, one, (told) => errors.push(told))));
  // The app itself reports what took only a screen away.
  for (const { path, body } of site.controls.requests) if (path === '/errors/tunnel') errors.push(body);
  for (const told of errors) console.log(told);
  figure(
    'steps',
    steps.reduce((sum, one) => sum + one),
  );
  figure('errors', errors.length, '', { atMost: 0 });
}

void measure().then(() => process.exit(0));
