import type { Browser, CDPSession, Page } from '@playwright/test';
import { Schedules } from '../local-site/schedule/schedules';
import { startSite } from '../local-site/server';
import { launchBrowser, openDevice } from './device';
import { figure } from './figures';

/** Both fill every day of a month, so that as much is drawn for either. */
const SIZES = [2000, 8000];
const MONTHS = 5;
/** The day of the month that is selected. It holds as much for everybody, so that as much is drawn below the months. */
const SELECTED = 15;
const ON_SELECTED = 5;
const ROUNDS = 10;
const FRAMES = 240;
const DAY_MS = 86_400_000;

type Calendar = { page: Page; session: CDPSession };

/** When each of so many entries begins: first those on the selected days, then the others in the year around today. */
function startsOf(entries: number): number[] {
  const today = new Date();
  return Array.from({ length: entries }, (_, count) => {
    const month = Math.floor(count / ON_SELECTED);
    if (month <= MONTHS)
      return new Date(today.getFullYear(), today.getMonth() + month, SELECTED, 9 + (count % ON_SELECTED)).getTime();
    const start = today.getTime() + (count / entries - 0.5) * 365 * DAY_MS;
    return new Date(start).getDate() === SELECTED ? start + DAY_MS : start;
  });
}

/** Opens the calendar, by months, of a person with so many entries. */
async function openCalendar(browser: Browser, entries: number): Promise<Calendar> {
  const site = await startSite({ app: 'build/browser' });
  const owner = site.enterprise.people.find(({ email }) => email === 'luo@example.com')!;
  const schedules = site.of(Schedules);
  for (const [count, start] of startsOf(entries).entries()) {
    const [startAt, endAt] = [start, start + DAY_MS / 24].map((moment) => new Date(moment).toISOString());
    schedules.add(owner.id, { title: `对账 ${count}`, startAt: startAt!, endAt: endAt! });
  }
  const page = await openDevice(browser, site, owner, { watched: false });
  const session = await page.context().newCDPSession(page);
  // The processor's time, which other work on the machine doesn't lengthen.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  await page.goto('/schedule');
  await page.getByRole('tab', { name: '月' }).click();
  await page.getByRole('button', { name: `月${SELECTED}日` }).click();
  await page.waitForTimeout(2000);
  return { page, session };
}

/** How many milliseconds of the processor the page has taken. */
async function busy({ session }: Calendar): Promise<number> {
  const { metrics } = await session.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000;
}

/** Turns some months and gives how long the page was busy with each. */
async function turn(calendar: Calendar, label: string): Promise<number> {
  const before = await busy(calendar);
  for (let count = 0; count < MONTHS; count++) {
    const press = (name: string) => document.querySelector<HTMLElement>(`[aria-label="${name}"]`)!.click();
    await calendar.page.evaluate(press, label);
    await calendar.page.waitForTimeout(150);
  }
  return ((await busy(calendar)) - before) / MONTHS;
}

/** Scrolls the page down and up again and gives how long it was busy with each frame. */
async function scroll(calendar: Calendar): Promise<number> {
  const before = await busy(calendar);
  await calendar.page.evaluate(async (frames) => {
    const scrollers = [...document.querySelectorAll('div')].filter(
      (node) => node.scrollHeight > node.clientHeight + 50,
    );
    const scroller = scrollers.at(-1)!;
    const range = scroller.scrollHeight - scroller.clientHeight;
    for (let frame = 1; frame <= frames; frame++) {
      scroller.scrollTop = range * (1 - Math.abs((2 * frame) / frames - 1));
      await new Promise(requestAnimationFrame);
    }
  }, FRAMES);
  return ((await busy(calendar)) - before) / FRAMES;
}

async function measure() {
  const browser = await launchBrowser();
  const calendars: Calendar[] = [];
  for (const size of SIZES) calendars.push(await openCalendar(browser, size));
  const times = SIZES.map(() => Number.POSITIVE_INFINITY);
  for (let round = 0; round < ROUNDS; round++) {
    for (const [index, calendar] of calendars.entries()) {
      const time = await turn(calendar, round % 2 ? '上一段' : '下一段');
      // Only from the second round on is every month in the cache.
      if (round) times[index] = Math.min(times[index]!, time);
    }
  }
  for (const [index, size] of SIZES.entries()) figure(`turning a month, ${size} entries`, times[index]!, ' ms');
  figure(`turning a month, ${SIZES[1]} against ${SIZES[0]} entries`, times[1]! / times[0]!, ' times', { atMost: 1.25 });
  // A frame is there for 16.7 ms.
  figure('a frame of scrolling', await scroll(calendars[1]!), ' ms', { atMost: 8 });
  await browser.close();
}

void measure().then(() => process.exit(0));
