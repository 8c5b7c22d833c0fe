import type { Page } from '@playwright/test';
import { COMPARISON, drawPlan } from '../local-site/files/documents';
import { Library } from '../local-site/files/library';
import { startSite } from '../local-site/server';
import { launchBrowser, openDevice } from './device';
import { figure } from './figures';

const ROUNDS = 15;
const PAGES = 500;

/** A Markdown document of some length below its heading. */
const documentOf = (part: string, bytes: number) =>
  Buffer.from(`${COMPARISON.split('\n')[0]}\n\n${part.repeat(Math.ceil(bytes / Buffer.byteLength(part)))}`);

const ROW = '| 星图云 | 每月 **128** 元 | 有 | 客户成功团队每周回访 |\n';

/** What a document of 1 MB holds, by what it is called. */
const LONG_DOCUMENTS = {
  'of short blocks': COMPARISON,
  'of notes without blank lines': '周三和客户谈了**交付时间**，报价单还要再看一遍；会后把纪要发给大家。\n',
  'of one line': '周三和客户谈了**交付时间**，报价单还要再看一遍；',
  'with a long table': `| 产品 | 价格 | 演示 | 备注 |\n| --- | --: | --- | --- |\n${ROW.repeat(13_000)}`,
  'with a long block of code': `\`\`\`\n${'await sendOffer(customers[0], { until: "friday" });\n'.repeat(20_000)}`,
  'with a long quote': '> 周三和客户谈了**交付时间**，报价单还要再看一遍。\n>\n',
  'with a long list': '- 周三和客户谈了**交付时间**，报价单还要再看一遍。\n',
};
const nameOf = (what: string) => `${what.replaceAll(' ', '-')}.md`;

const FILES = {
  'short.pdf': drawPlan('演示流程', 5),
  'long.pdf': drawPlan('演示流程', PAGES),
  'short.md': documentOf(COMPARISON, 10_000),
  ...Object.fromEntries(
    Object.entries(LONG_DOCUMENTS).map(([what, part]) => [nameOf(what), documentOf(part, 1_000_000)]),
  ),
};

/**
 * Runs in the page: milliseconds from the press on a file until the first of its contents stands. Of a text it leaves out
 * how long that was on its way, which for a long one is longer whatever the app does.
 */
function open(name: string): Promise<number> {
  return new Promise((done) => {
    let from = performance.now();
    if (name.endsWith('.pdf')) {
      window.addEventListener('message', ({ data }) => {
        if (String(data).includes('"ready"')) done(performance.now() - from);
      });
    } else {
      const [{ parse }, { fetch }] = [JSON, window];
      let asked = 0;
      Object.assign(window, {
        fetch(...call: Parameters<typeof fetch>) {
          if (String(call[0]).endsWith('/preview')) asked = performance.now();
          return fetch(...call);
        },
      });
      Object.assign(JSON, {
        parse(text: string) {
          if (text.includes('"truncated"')) from += performance.now() - asked;
          return parse(text);
        },
      });
      new MutationObserver((_, observer) => {
        const headings = [...document.querySelectorAll('h1')];
        if (!headings.some(({ textContent }) => textContent === '竞品对比分析')) return;
        observer.disconnect();
        Object.assign(JSON, { parse });
        Object.assign(window, { fetch });
        // Seen is what has been painted.
        requestAnimationFrame(() => setTimeout(() => done(performance.now() - from)));
      }).observe(document.body, { childList: true, subtree: true });
    }
    document.querySelector<HTMLElement>(`[aria-label^="预览 ${name}"]`)!.click();
  });
}

/** Goes through a long PDF and counts the most pages that are drawn at a time. */
async function mostDrawn(page: Page): Promise<number> {
  const frame = page.frameLocator('iframe');
  let most = 0;
  for (let number = 0; number < PAGES; number += 25) {
    await frame.locator('.page').nth(number).scrollIntoViewIfNeeded();
    await frame.locator('.page').nth(number).locator('canvas').waitFor();
    most = Math.max(most, await frame.locator('canvas').count());
  }
  return most;
}

async function measure() {
  const browser = await launchBrowser();
  const site = await startSite({ app: 'build/browser' });
  const owner = site.enterprise.named('lin');
  const talk = site.talks.open({ type: 'work', title: '文件' }, [owner.id]);
  const attachments = Object.entries(FILES).map(([name, data]) => {
    const { id: fileRecordId, size } = site.of(Library).add({ ownerId: owner.id, name, data });
    return { fileRecordId, name, size };
  });
  site.talks.append(talk, { senderType: 'assistant', senderId: owner.assistantId, content: { text: '', attachments } });
  const page = await openDevice(browser, site, owner, { watched: false });
  await page.goto(`/chat/${talk.id}`);

  // The least disturbed of several rounds.
  const best: Record<string, number> = {};
  for (let round = 0; round < ROUNDS; round++) {
    for (const name of Object.keys(FILES)) {
      await page.getByRole('button', { name: `预览 ${name}` }).waitFor();
      best[name] = Math.min(best[name] ?? Number.POSITIVE_INFINITY, await page.evaluate(open, name));
      await page.getByRole('button', { name: '返回' }).click();
    }
  }
  figure('a PDF of 5 pages opens in', best['short.pdf']!, ' ms');
  figure('one of 500 pages, against that', best['long.pdf']! / best['short.pdf']!, ' times', { atMost: 1.3 });
  figure('a Markdown file of 10 kB opens in', best['short.md']!, ' ms');
  for (const what of Object.keys(LONG_DOCUMENTS))
    figure(`one of 1 MB ${what}, against that`, best[nameOf(what)]! / best['short.md']!, ' times', { atMost: 1.5 });
  await page.getByRole('button', { name: '预览 long.pdf' }).click();
  figure('pages of a long PDF that are drawn at a time', await mostDrawn(page), '', { atMost: 6 });
  await browser.close();
}

void measure().then(() => process.exit(0));
