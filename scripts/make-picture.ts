// `npx tsx scripts/make-picture.ts` takes the README's picture of the app anew, from what the local site shows.
import { writeFileSync } from 'node:fs';
import { type Browser, chromium, type Page } from '@playwright/test';
import { openDevice } from '../bench/device';
import { button, microphone, text, type Who } from '../journeys/fixtures';
import { Assistant } from '../local-site/assistant/assistant';
import { Calls } from '../local-site/calls/calls';
import { sampleId } from '../local-site/company';
import { workday } from '../local-site/moments';
import { type RunningSite, startSite } from '../local-site/server';
import { browsers } from './browsers.mjs';
import { buildBrowserVersion } from './build.mjs';
import { forgetShell } from './tools.mjs';

type Stage = { site: RunningSite; open: (who: Who, path: string) => Promise<Page> };

async function chatWithCard({ site, open }: Stage) {
  site.of(Assistant).paceMs = 1;
  const page = await open('amelia', `/chat/${site.talks.withAssistant(site.enterprise.named('amelia')).id}`);
  await page.getByRole('textbox').fill('Set up a meeting with Ben on Thursday at 3 pm about the opening speech');
  await button(page, 'Send').click();
  await button(page, 'Confirm').waitFor();
  return page;
}

async function calendar({ open }: Stage) {
  const page = await open('amelia', '/schedule');
  await page.getByRole('tab', { name: 'Month', exact: true }).click();
  const day = new Date(workday(2)).toLocaleDateString('en-US', { month: 'short', day: 'numeric' });
  await page.getByRole('button', { name: day }).click();
  return page;
}

async function call({ site, open }: Stage) {
  site.of(Calls).lineMs = 2000;
  const [amelia, ben] = [site.enterprise.named('amelia'), site.enterprise.named('ben')];
  const callee = await open('ben', '/schedule');
  const caller = await open('amelia', `/chat/${site.talks.between(amelia, ben).id}`);
  await button(caller, 'Voice call').click();
  await button(callee, 'Answer').click();
  await button(caller, 'Transcript').click();
  await text(caller, 'Six, two for each table.').waitFor();
  return caller;
}

async function space({ open }: Stage) {
  const page = await open('amelia', `/project/${sampleId('project', 'Singapore launch')}`);
  await button(page, 'Plan').click();
  return page;
}

const STYLE = `
  body { margin: 0; padding: 12px; display: flex; justify-content: space-between }
  img { width: 390px; height: 844px; border: 7px solid #1b1826; border-radius: 38px }`;

/** Puts the screens side by side on no ground at all, as a README may be read on a light one or a dark one. */
async function join(browser: Browser, screens: Buffer[]): Promise<string> {
  const page = await browser.newPage({ viewport: { width: 1720, height: 882 } });
  const images = screens.map((screen) => `<img src="data:image/png;base64,${screen.toString('base64')}">`);
  await page.setContent(`<style>${STYLE}</style>${images.join('')}`);
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setDefaultBackgroundColorOverride', { color: { r: 0, g: 0, b: 0, a: 0 } });
  return (await devtools.send('Page.captureScreenshot', { format: 'webp', quality: 88 })).data;
}

async function make() {
  forgetShell();
  Object.assign(process.env, browsers());
  const site = await startSite({ app: await buildBrowserVersion() });
  const browser = await chromium.launch(microphone());
  const open = async (who: Who, path: string) => {
    const page = await openDevice(browser, site, site.enterprise.named(who), { watched: false, locale: 'en-US' });
    await page.goto(path);
    return page;
  };
  const screens: Buffer[] = [];
  for (const show of [chatWithCard, calendar, call, space]) {
    const page = await show({ site, open });
    // Until nothing moves any more.
    await page.waitForTimeout(1500);
    screens.push(await page.screenshot());
  }
  writeFileSync('docs/app.webp', await join(browser, screens), 'base64');
}

void make().then(() => process.exit(0));
