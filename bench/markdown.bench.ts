import type { Browser } from '@playwright/test';
import { report, travel } from '../local-site/assistant/replies';
import { startSite } from '../local-site/server';
import { growingBlocksReader } from '../src/features/rich-text/growing-markdown';
import { launchBrowser, notedIn, openDevice, workOf } from './device';
import { figure } from './figures';

const LENGTH = 20_000;
const PIECE = /[\s\S]{1,25}/gu;
const ROUNDS = 3;

const wait = (ms: number) => new Promise<void>((done) => void setTimeout(done, ms));

const filledWith = (next: (index: number) => string): string => {
  let text = '';
  for (let index = 1; text.length < LENGTH; index++) text += next(index);
  return text.slice(0, LENGTH);
};

const REPORT = report([
  ['官网改版', '宋雨桐', '80%', '3月4日'],
  ['发布会演示', '陈志远', '65%', '3月12日'],
  ['客户回访', '许安然', '100%', '已完成'],
]).text;

const REPLIES = {
  'short blocks': filledWith(() => `${travel.text}\n\n${REPORT}\n\n`),
  'one list': filledWith((index) => `${index}. **客户 ${index}**：已回访，对交付时间[${(index % 9) + 1}]没有异议\n`),
  'one table':
    '| 客户 | 负责人 | 金额 | 下一步 |\n| --- | --- | --: | --- |\n' +
    filledWith((index) => `| 客户 ${index} | 宋雨桐 | ${index * 350} 元 | 周五前把修改过的报价发过去 |\n`),
  'one block of code': `\`\`\`ts\n${filledWith((index) => `await sendOffer(customers[${index}], { until: 'friday' });\n`)}`,
};

const middleOf = (pieces: string[]): number => Math.ceil(pieces.length / 2);

type Halves = [first: number, second: number];

/** The milliseconds to read a growing reply, each piece in the least disturbed of several rounds. */
function reading(pieces: string[]): Halves {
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
  const middle = middleOf(pieces);
  return [sum(best.slice(0, middle)), sum(best.slice(middle))];
}

/** Streams a reply into an open conversation, and takes from the page what each half has added to a number. */
async function streaming(browser: Browser, pieces: string[], number: 'TaskDuration' | 'drawnBlocks'): Promise<Halves> {
  const site = await startSite({ app: 'build/browser' });
  const { enterprise, talks } = site;
  const owner = enterprise.people[0]!;
  const talk = talks.withAssistant(owner);
  const page = await openDevice(browser, site, owner, { watched: number === 'drawnBlocks' });
  await page.goto(`/chat/${talk.id}`);
  await page.getByText(talk.messages.at(-2)!.content.text!).last().waitFor();

  const worked = await workOf(page);
  const take = async (): Promise<number> =>
    number === 'drawnBlocks' ? (await notedIn(page)).drawnBlocks : await worked();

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
    // Draws each piece by itself, however busy the machine is.
    await page.evaluate(() => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))));
    if (index + 1 === middleOf(pieces) || index + 1 === pieces.length) {
      await wait(500);
      taken.push(await take());
    }
  }
  await page.close();
  await site.close();
  return [taken[1]! - taken[0]!, taken[2]! - taken[1]!];
}

async function measure() {
  const browser = await launchBrowser();
  const replies = Object.entries(REPLIES).map(([name, text]) => ({ name, pieces: text.match(PIECE)! }));
  const readings = replies.map(({ pieces }) => reading(pieces));
  // Side by side, since most of the time they wait for the next frame.
  const drawings = await Promise.all(replies.map(({ pieces }) => streaming(browser, pieces, 'drawnBlocks')));
  const works: Halves[][] = [];
  for (let round = 0; round < ROUNDS; round++)
    works.push(await Promise.all(replies.map(({ pieces }) => streaming(browser, pieces, 'TaskDuration'))));
  for (const [index, { name, pieces }] of replies.entries()) {
    const report = (what: string, [first, second]: Halves, unit: string, aim?: { atMost: number }) => {
      figure(`${name}, ${what}`, (first + second) / pieces.length, `${unit} a piece`);
      figure(`${name}, ${what}, second half against the first`, second / first, ' times', aim);
    };
    report('reading', readings[index]!, ' ms');
    report('drawing', drawings[index]!, ' blocks');
    const rounds = works.map((round) => round[index]!).sort((a, b) => a[1] / a[0] - b[1] / b[0]);
    report('all that the page does', rounds[Math.floor(ROUNDS / 2)]!, ' ms', { atMost: 1.3 });
  }
  await browser.close();
}

void measure().then(() => process.exit(0));
