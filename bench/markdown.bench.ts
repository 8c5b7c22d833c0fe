import { type Browser, chromium } from '@playwright/test';
import { rememberedBy } from '../journeys/fixtures';
import { replyTo } from '../local-site/assistant/replies';
import { startSite } from '../local-site/server';
import { growingBlocksReader } from '../src/features/rich-text/lex-markdown';

const LENGTH = 20_000;
const PIECE = /[\s\S]{1,25}/gu;
const ROUNDS = 5;

const wait = (ms: number) => new Promise<void>((done) => void setTimeout(done, ms));

/** An answer with headings, lists, tables and code, over and over. */
const sample = `${replyTo('报销').text}\n\n${replyTo('进度').text}\n\n`;
const pieces = sample
  .repeat(Math.ceil(LENGTH / sample.length))
  .slice(0, LENGTH)
  .match(PIECE)!;
const middle = Math.ceil(pieces.length / 2);

type Halves = [first: number, second: number];
const ratio = ([first, second]: Halves): string => `the second half ${(second / first).toFixed(2)} times the first`;

/** The milliseconds to read a growing reply, each piece in the least disturbed of several rounds. */
function reading(): Halves {
  const best = pieces.map(() => Infinity);
  for (let round = 0; round < 30; round++) {
    const read = growingBlocksReader();
    let text = '';
    for (const [index, piece] of pieces.entries()) {
      text += piece;
      const from = performance.now();
      read(text);
      best[index] = Math.min(best[index]!, performance.now() - from);
    }
  }
  const sum = (times: number[]) => times.reduce((total, time) => total + time, 0);
  return [sum(best.slice(0, middle)), sum(best.slice(middle))];
}

/** Streams a reply into an open conversation, and takes from the page what each half has added to a number. */
async function streaming(browser: Browser, number: 'TaskDuration' | 'drawnBlocks'): Promise<Halves> {
  const site = await startSite({ app: 'build/browser-test' });
  const { enterprise, talks } = site;
  const owner = enterprise.people[0]!;
  const talk = talks.of(owner.id).find(({ type }) => type === 'assistant')!;
  const page = await browser.newPage({ baseURL: site.origin, viewport: { width: 390, height: 844 }, locale: 'zh-CN' });
  await page.addInitScript((values) => Object.assign(localStorage, values), rememberedBy(site, owner));
  if (number === 'drawnBlocks') await page.addInitScript({ path: 'bench/watch-drawing.js' });
  await page.goto(`/chat/${talk.id}`);
  await page.getByText(talk.messages.at(-2)!.content.text!).last().waitFor();

  const session = await page.context().newCDPSession(page);
  // Counts the page's own work, however busy the machine is.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const take = async (): Promise<number> => {
    if (number === 'drawnBlocks')
      return page.evaluate(() => (window as unknown as { drawnBlocks: number }).drawnBlocks);
    const { metrics } = await session.send('Performance.getMetrics');
    return 1000 * metrics.find(({ name }) => name === number)!.value;
  };

  const { id: messageId } = talks.append(talk, {
    senderType: 'assistant',
    senderId: owner.assistantId,
    content: { text: '' },
    generation: { status: 'streaming', runId: null, startedAt: new Date().toISOString() },
  });
  await wait(1000);
  const taken = [await take()];
  for (const [index, text] of pieces.entries()) {
    talks.write(talk, messageId, text);
    const delta = { runId: messageId, messageId, deltaSeq: index + 1, text };
    talks.tell(talk, { type: 'run.delta', conversationId: talk.id, ...delta });
    await wait(20);
    if (index + 1 === middle || index + 1 === pieces.length) {
      await wait(500);
      taken.push(await take());
    }
  }
  await page.close();
  await site.close();
  return [taken[1]! - taken[0]!, taken[2]! - taken[1]!];
}

async function measure() {
  const perPiece = ([first, second]: Halves) => ((first + second) / pieces.length).toFixed(2);
  const read = reading();
  console.log(`reading a reply of 20,000 characters: ${perPiece(read)} ms a piece, ${ratio(read)}`);

  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM });
  const drawn = await streaming(browser, 'drawnBlocks');
  console.log(`drawing it: ${perPiece(drawn)} blocks a piece, ${ratio(drawn)}`);
  const rounds: Halves[] = [];
  for (let round = 0; round < ROUNDS; round++) rounds.push(await streaming(browser, 'TaskDuration'));
  const worked = rounds.sort((a, b) => a[1] / a[0] - b[1] / b[0])[Math.floor(ROUNDS / 2)]!;
  console.log(`all that the page does: ${perPiece(worked)} ms a piece, ${ratio(worked)}`);
  await browser.close();
}

measure().then(() => process.exit(0));
