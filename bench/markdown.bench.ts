import { type Browser, type CDPSession, chromium } from '@playwright/test';
import { rememberedBy } from '../journeys/fixtures';
import { replyTo } from '../local-site/sample-replies';
import { startSite } from '../local-site/site';
import type { Talk, Talks } from '../local-site/talks';

const LENGTH = 20_000;
const PIECE = /[\s\S]{1,25}/gu;
const PACE_MS = 20;
const ROUNDS = 5;

const wait = (ms: number) => new Promise<void>((done) => void setTimeout(done, ms));

/** An answer with headings, lists, tables and code, over and over. */
const sample = `${replyTo('报销').text}\n\n${replyTo('进度').text}\n\n`;
const pieces = sample
  .repeat(Math.ceil(LENGTH / sample.length))
  .slice(0, LENGTH)
  .match(PIECE)!;

/** The milliseconds that the page has worked, however busy the machine is. */
async function workedMs(session: CDPSession): Promise<number> {
  const { metrics } = await session.send('Performance.getMetrics');
  return 1000 * metrics.find(({ name }) => name === 'TaskDuration')!.value;
}

async function write(talks: Talks, talk: Talk, messageId: string, [from, to]: [number, number]) {
  for (const [index, text] of [...pieces.entries()].slice(from, to)) {
    talks.write(talk, messageId, text);
    const delta = { runId: messageId, messageId, deltaSeq: index + 1, text };
    talks.tell(talk, { type: 'run.delta', conversationId: talk.id, ...delta });
    await wait(PACE_MS);
  }
  await wait(500);
}

/** Streams a reply into an open conversation and measures each half. */
async function streamReply(browser: Browser): Promise<{ first: number; second: number }> {
  const site = await startSite({ app: 'build/browser-test' });
  const { origin, enterprise, talks } = site;
  const owner = enterprise.people[0]!;
  const talk = talks.of(owner.id).find(({ type }) => type === 'assistant')!;
  const page = await browser.newPage({ baseURL: origin, viewport: { width: 390, height: 844 }, locale: 'zh-CN' });
  await page.addInitScript((values) => Object.assign(localStorage, values), rememberedBy(site, owner));
  await page.goto(`/chat/${talk.id}`);
  await page.getByText(talk.messages.at(-2)!.content.text!).last().waitFor();
  const { id } = talks.append(talk, {
    senderType: 'assistant',
    senderId: owner.assistantId,
    content: { text: '' },
    generation: { status: 'streaming', runId: null, startedAt: new Date().toISOString() },
  });
  await wait(1000);

  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const half = Math.ceil(pieces.length / 2);
  const start = await workedMs(session);
  await write(talks, talk, id, [0, half]);
  const middle = await workedMs(session);
  await write(talks, talk, id, [half, pieces.length]);
  const end = await workedMs(session);
  await page.close();
  await site.close();
  return { first: middle - start, second: end - middle };
}

async function measure() {
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM });
  const rounds: { first: number; second: number }[] = [];
  for (let round = 0; round < ROUNDS; round++) rounds.push(await streamReply(browser));
  const byRatio = rounds.sort((a, b) => a.second / a.first - b.second / b.first);
  const { first, second } = byRatio[Math.floor(ROUNDS / 2)]!;
  const perPiece = ((first + second) / pieces.length).toFixed(1);
  console.log(`a reply of ${LENGTH.toLocaleString('en')} characters: ${perPiece} ms a piece`);
  console.log(`its second half costs ${(second / first).toFixed(2)} times as much as the first`);
  await browser.close();
}

measure().then(() => process.exit(0));
