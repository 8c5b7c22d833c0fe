import type { Page } from '@playwright/test';
import type { Talk } from '../local-site/chats/talks';
import type { Person } from '../local-site/enterprise';
import type { Run } from '../local-site/runs/run';
import { Runs } from '../local-site/runs/runs';
import { type RunningSite, startSite } from '../local-site/server';
import { launchBrowser, notedIn, openDevice } from './device';
import { figure } from './figures';

const STEPS = 400;
const A_SECOND = 20;
const UPDATES = 200;

type Chat = { site: RunningSite; page: Page; talk: Talk; me: Person };

/** Lets the assistant take so many steps, and waits until it is done. */
async function work({ site, page, talk, me }: Chat, steps: number): Promise<Run> {
  const run = site.of(Runs).begin({
    talk,
    sender: { senderType: 'assistant', senderId: me.assistantId },
    work: async ({ step }) => {
      for (let count = 1; count <= steps; count++) await step('tool_call', `已检索 ${count} 条企业知识`);
      return { text: `${steps} 步都做完了。` };
    },
  });
  await run.done;
  await page.getByText(`已完成 · ${steps} 个步骤`).waitFor();
  return run;
}

/** Milliseconds that the page is busy with one more event of a run whose steps are folded away. */
async function updateTime({ site, page, talk }: Chat, run: Run): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable');
  const busy = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'ScriptDuration')!.value * 1000;
  };
  const before = await busy();
  const { runId, events } = run.card;
  for (let count = 1; count <= UPDATES; count++) {
    const event = { ...events.at(-1)!, seq: events.length + count, type: 'status_change' } as const;
    site.talks.tell(talk, { type: 'run.event', conversationId: talk.id, runId, event });
    await page.waitForTimeout(10);
  }
  return ((await busy()) - before) / UPDATES;
}

async function measure() {
  const site = await startSite({ app: 'build/browser' });
  const browser = await launchBrowser();
  const me = site.enterprise.people[0]!;
  const talk = site.talks.withAssistant(me);
  const page = await openDevice(browser, site, me);
  const chat = { site, page, talk, me };
  site.of(Runs).paceMs = 1000 / A_SECOND;
  await page.goto(`/chat/${talk.id}`);
  await page.getByRole('textbox').waitFor();
  await page.waitForTimeout(3000);

  const before = await notedIn(page);
  const long = await work(chat, STEPS);
  const after = await notedIn(page);
  figure('rows drawn by a step', (after.drawnMessages.length - before.drawnMessages.length) / STEPS, '', { atMost: 1 });
  figure('updates of the screen by a step', (after.updates - before.updates) / STEPS, '', { atMost: 1.2 });
  const short = await work(chat, 4);
  const [few, many] = [await updateTime(chat, short), await updateTime(chat, long)];
  figure(`a folded run of ${STEPS} steps, times the cost of one of 4`, many / few, '', { atMost: 1.5 });
}

void measure().then(() => process.exit(0));
