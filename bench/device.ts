import { type Browser, chromium, type Page } from '@playwright/test';
import { rememberedBy } from '../journeys/fixtures';
import type { Person } from '../local-site/enterprise';
import type { RunningSite } from '../local-site/server';
import { buildBrowserVersion } from '../scripts/build.mjs';

export async function launchBrowser(): Promise<Browser> {
  await buildBrowserVersion();
  return chromium.launch({ executablePath: process.env.HEADLESS_SHELL || process.env.CHROMIUM });
}

/** The phone of somebody who has long been signed in; unless told otherwise it notes what the app does. */
export async function openDevice(
  browser: Browser,
  site: RunningSite,
  owner: Person,
  { watched = true, locale = 'zh-CN' } = {},
) {
  const page = await browser.newPage({ baseURL: site.origin, viewport: { width: 390, height: 844 }, locale });
  page.setDefaultTimeout(120_000);
  // An empty page has no store.
  await page.addInitScript((all) => origin !== 'null' && Object.assign(localStorage, all), rememberedBy(site, owner));
  if (watched) await page.addInitScript({ path: 'bench/watch.js' });
  return page;
}

/** What `watch.js` notes in the page. */
type Noted = {
  drawnRows: string[];
  drawnMessages: string[];
  drawnCards: string[];
  drawnBlocks: number;
  updates: number;
  firstRowAt: number;
  modules: number;
  modulesRunByFirstRow: number;
};

export const notedIn = (page: Page): Promise<Noted> =>
  page.evaluate(() => (window as unknown as { noted: Noted }).noted);

/** Tells how many milliseconds of the processor the page has taken so far, however busy the machine is. */
export async function workOf(page: Page): Promise<() => Promise<number>> {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  return async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return 1000 * metrics.find(({ name }) => name === 'TaskDuration')!.value;
  };
}

/** Waits for the first row of a list, and returns when it stood, in milliseconds since the page was asked for. */
export async function firstRowIn(page: Page): Promise<number> {
  const shown = await page.waitForFunction(() => (window as unknown as { noted: Noted }).noted.firstRowAt);
  return Number(await shown.jsonValue());
}
