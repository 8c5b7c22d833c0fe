import { type CDPSession, chromium, type Page } from '@playwright/test';
import { rememberedBy } from '../journeys/fixtures';
import { replyTo } from '../local-site/sample-replies';
import { type RunningSite, startSite } from '../local-site/site';

const LENGTH = 20_000;
const PIECE = /[\s\S]{1,25}/gu;
const PACE_MS = 20;
const ROUNDS = 3;

const wait = (ms: number) => new Promise<void>((done) => void setTimeout(done, ms));

/** An answer with headings, lists, tables and code, over and over. */
const sample = `${replyTo('报销').text}\n\n${replyTo('进度').text}\n\n`;
const longReply = sample.repeat(Math.ceil(LENGTH / sample.length)).slice(0, LENGTH);

/** Streams a reply and gives the milliseconds that the page worked for each half of it. */
async function streamReply({ talks, enterprise }: RunningSite, page: Page, session: CDPSession) {
  const owner = enterprise.people[0]!;
  const talk = talks.of(owner.id).find(({ type }) => type === 'assistant')!;
  const workedMs = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return 1000 * metrics.find(({ name }) => name === 'TaskDuration')!.value;
  };
  const { id: messageId } = talks.append(talk, {
    senderType: 'assistant',
    senderId: owner.assistantId,
    content: { text: '' },
    generation: { status: 'streaming', runId: null, startedAt: new Date().toISOString() },
  });
  const pieces = longReply.match(PIECE)!;
  const write = async (from: number, to: number) => {
    for (let index = from; index < to; index++) {
      const text = pieces[index]!;
      talks.write(talk, messageId, text);
      const delta = { runId: messageId, messageId, deltaSeq: index + 1, text };
      talks.tell(talk, { type: 'run.delta', conversationId: talk.id, ...delta });
      await wait(PACE_MS);
    }
    await wait(500);
    return workedMs();
  };
  const half = pieces.length / 2;
  await wait(1000);
  const marks = [await workedMs(), await write(0, half), await write(half, pieces.length)] as const;
  talks.patch(talk, messageId, { generation: { status: 'complete', runId: null } });
  await page.waitForTimeout(1000);
  return { first: marks[1] - marks[0], second: marks[2] - marks[1] };
}

async function measure() {
  const site = await startSite({ app: 'build/browser-test' });
  const owner = site.enterprise.people[0]!;
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM });
  for (let round = 0; round < ROUNDS; round++) {
    const page = await browser.newPage({ baseURL: site.origin, viewport: { width: 390, height: 844 } });
    await page.addInitScript((values) => Object.assign(localStorage, values), rememberedBy(site, owner));
    const talk = site.talks.of(owner.id).find(({ type }) => type === 'assistant')!;
    await page.goto(`/chat/${talk.id}`);
    await page.getByText('明天上午十点提醒我交预算表').waitFor();
    const session = await page.context().newCDPSession(page);
    // Counts the page's own work, however busy the machine is.
    await session.send('Performance.enable', { timeDomain: 'threadTicks' });
    const { first, second } = await streamReply(site, page, session);
    const ratio = (second / first).toFixed(2);
    console.log(`20,000 characters: ${first.toFixed(0)} ms for the first half, ${ratio} times as much for the second`);
    await page.close();
  }
  await browser.close();
}

measure().then(() => process.exit(0));
