import type { Browser, CDPSession, Page } from '@playwright/test';
import { sampleLongTalk } from '../local-site/chats/long-samples';
import type { Talk } from '../local-site/chats/talks';
import type { Person } from '../local-site/enterprise';
import { type RunningSite, startSite } from '../local-site/server';
import { launchBrowser, notedIn, openDevice, workOf } from './device';
import { figure } from './figures';

const PIECES = 500;
const SENDS = 9;

type Chat = { site: RunningSite; page: Page; talk: Talk; me: Person };

async function openChat(browser: Browser, messages: number): Promise<Chat> {
  const site = await startSite({ app: 'build/browser' });
  const [me, other] = site.enterprise.people as [Person, Person];
  const talk = sampleLongTalk(site.talks, [me, other], messages);
  const page = await openDevice(browser, site, me);
  await page.goto(`/chat/${talk.id}`);
  await page.getByText(`${messages}：`).last().waitFor();
  await page.waitForTimeout(3000);
  return { site, page, talk, me };
}

/** Streams a reply into the open chat, 100 pieces a second. */
async function stream({ site, page, talk, me }: Chat) {
  const { id } = site.talks.append(talk, {
    senderType: 'assistant',
    senderId: me.assistantId,
    content: { text: '' },
    generation: { status: 'streaming', runId: null, startedAt: new Date().toISOString() },
  });
  await page.waitForTimeout(1000);
  const before = await notedIn(page);
  for (let deltaSeq = 1; deltaSeq <= PIECES; deltaSeq++) {
    const text = deltaSeq % 40 ? '进度 ' : '。\n\n';
    site.talks.write(talk, id, text);
    site.talks.tell(talk, { type: 'run.delta', conversationId: talk.id, runId: 'run', messageId: id, deltaSeq, text });
    await new Promise((done) => setTimeout(done, 9));
  }
  await page.waitForTimeout(200);
  const after = await notedIn(page);
  site.talks.patch(talk, id, { generation: { status: 'complete', runId: null } });
  const drawn = after.drawnMessages.length - before.drawnMessages.length;
  figure('rows drawn by a streamed piece', drawn / PIECES, '', { atMost: 1.2 });
  figure('updates of the screen by a streamed piece', (after.updates - before.updates) / PIECES, '', { atMost: 0.3 });
}

/** Seconds of work for the page while others write so many messages, faster than anybody reads. */
async function burstWork({ site, page, talk }: Chat, count: number): Promise<number> {
  const sender = site.talks.membersOf(talk).at(-1);
  const worked = await workOf(page);
  const before = await worked();
  for (let n = 1; n <= count; n++) {
    const content = { text: `${n} of ${count}` };
    site.talks.append(talk, { senderType: 'user', senderId: sender!.id, content });
    if (n % 10 === 0) await new Promise((done) => setTimeout(done, 2));
  }
  await page.getByText(`${count} of ${count}`, { exact: true }).waitFor();
  await page.waitForTimeout(1000);
  return ((await worked()) - before) / 1000;
}

/** Milliseconds from the tap on send until the row stands, with a line that takes so long. */
async function sendTime({ site, page }: Chat, delayMs: number): Promise<number> {
  const times: number[] = [];
  for (let count = 0; count < SENDS; count++) {
    const text = `${delayMs}/${count}`;
    site.controls.answerNext({ path: '*', delayMs, times: 1000 });
    await page.getByRole('textbox').fill(text);
    times.push(
      await page.evaluate(async (sent) => {
        const button = document.querySelector<HTMLElement>('[role="button"][aria-label="发送"]')!;
        const start = performance.now();
        button.click();
        while (![...document.querySelectorAll('div[dir="auto"]')].some((node) => node.textContent === sent)) {
          await new Promise(requestAnimationFrame);
        }
        return performance.now() - start;
      }, text),
    );
    site.controls.answerNormally();
    await page.waitForTimeout(delayMs + 300);
  }
  return times.sort((a, b) => a - b)[Math.floor(SENDS / 2)]!;
}

async function heapOf(session: CDPSession): Promise<number> {
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  return usedSize;
}

/** Scrolls up to the first message, then tells the memory in use and the rows mounted for each one visible. */
async function readAll({ page }: Chat): Promise<{ heap: number; rows: number }> {
  const session = await page.context().newCDPSession(page);
  await page.mouse.move(195, 400);
  const first = page.getByText('1：收到，我看一下。', { exact: true });
  while (!(await first.isVisible())) {
    await page.mouse.wheel(0, -6000);
    await page.waitForTimeout(30);
  }
  await page.waitForTimeout(1000);
  const rows = await page.evaluate(() => {
    const texts = [...document.querySelectorAll('[dir="auto"]')].filter((node) =>
      /^\d+：/.test(node.textContent ?? ''),
    );
    const boxes = texts.map((node) => node.getBoundingClientRect());
    const visible = boxes.filter(({ top, bottom, height }) => height && bottom > 0 && top < innerHeight);
    return texts.length / visible.length;
  });
  return { heap: await heapOf(session), rows };
}

async function measure() {
  const browser = await launchBrowser();
  const chat = await openChat(browser, 200);
  await stream(chat);
  const [fast, slow] = [await sendTime(chat, 0), await sendTime(chat, 2000)];
  figure('a sent message shows after', fast, ' ms');
  figure('a sent message on a slow line against a fast one', slow / fast, ' times', { atMost: 1.1 });

  const { site, page } = chat;
  figure('work for a burst of 300 messages', await burstWork(chat, 300), ' s');
  figure('work for a burst of 3,000 messages', await burstWork(chat, 3000), ' s', { atMost: 1.5 });
  await Promise.all([page.close(), site.close()]);

  const short = await readAll(await openChat(browser, 200));
  const long = await readAll(await openChat(browser, 5000));
  figure('rows for each visible one after 5,000 messages', long.rows, '', { atMost: 3 });
  figure('memory after 5,000 messages against 200', long.heap / short.heap, ' times', { atMost: 1.3 });
  await browser.close();
}

void measure().then(() => process.exit(0));
