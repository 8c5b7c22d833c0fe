// `npx tsx scripts/make-picture.ts` takes the README's picture of the app anew, from what the local site shows.
import { writeFileSync } from 'node:fs';
import { type Browser, chromium, type Page } from '@playwright/test';
import { openDevice } from '../bench/device';
import { button, microphone, text, type Who } from '../journeys/fixtures';
import { Assistant } from '../local-site/assistant/assistant';
import { Calls } from '../local-site/calls/calls';
import { sampleId } from '../local-site/company';
import { dateInWords, workday } from '../local-site/moments';
import { type RunningSite, startSite } from '../local-site/server';
import { browsers } from './browsers.mjs';
import { buildBrowserVersion } from './build.mjs';
import { forgetShell } from './tools.mjs';

type Stage = { site: RunningSite; open: (who: Who, path: string) => Promise<Page> };

async function chatWithCard({ site, open }: Stage) {
  site.of(Assistant).paceMs = 1;
  const page = await open('lin', `/chat/${site.talks.withAssistant(site.enterprise.named('lin')).id}`);
  await page.getByRole('textbox').fill('建一个任务「整理发布会问答」');
  await button(page, '发送').click();
  await text(page, '确认后才会真正创建。').waitFor();
  return page;
}

async function calendar({ open }: Stage) {
  const page = await open('lin', '/schedule');
  await page.getByRole('tab', { name: '月', exact: true }).click();
  await page.getByRole('button', { name: dateInWords(workday(1)) }).click();
  return page;
}

async function call({ site, open }: Stage) {
  site.of(Calls).lineMs = 2000;
  const [lin, chen] = [site.enterprise.named('lin'), site.enterprise.named('chen')];
  const callee = await open('chen', '/schedule');
  const caller = await open('lin', `/chat/${site.talks.between(lin, chen).id}`);
  await button(caller, '语音通话').click();
  await button(callee, '接听').click();
  await button(caller, '转写').click();
  await text(caller, '没问题，彩排的时候我们按这个时间走。').waitFor();
  return caller;
}

async function space({ open }: Stage) {
  const page = await open('lin', `/project/${sampleId('project', '官网改版')}`);
  await button(page, '计划').click();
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
    const page = await openDevice(browser, site, site.enterprise.named(who), { watched: false });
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
