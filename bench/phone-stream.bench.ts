import { setTimeout as wait } from 'node:timers/promises';
import { rememberedBy } from '../journeys/fixtures';
import { now } from '../local-site/moments';
import { startSite } from '../local-site/server';
import { loadBundle } from '../phone/bundle';
import { Phone } from '../phone/phone';
import { buildAndroidScript } from '../scripts/build.mjs';
import { figure } from './figures';
import { startClock, steadyWork } from './phone-time';

/** How many letters the answer has already. */
const LENGTHS = [2000, 10_000];
const PIECES = 120;
/** Longer than the chat waits for more to draw at once. */
const PACE_MS = 60;
const PARAGRAPH =
  '**首批名单**已经核对过，共十二家，其中三家还没有回复；我会在今天下午再联系一次，并把结果记在表里。\n\n';

/** Opens a chat on a phone in which the assistant is writing, and returns what goes on with that. */
async function openAnswer() {
  const site = await startSite();
  const owner = site.enterprise.named('chen');
  const { talks } = site;
  const talk = talks.withAssistant(owner);
  const phone = new Phone({ origin: site.origin, store: rememberedBy(site, owner), allowed: ['notifications'] });
  phone.start(loadBundle(await buildAndroidScript()));
  await phone.person.press('我的助理');
  await phone.person.sees('输入消息...');
  await phone.rests();
  const generation = { status: 'streaming', runId: null, startedAt: now() } as const;
  const sender = { senderType: 'assistant', senderId: owner.assistantId } as const;
  const { id: messageId } = talks.append(talk, { ...sender, content: { text: '' }, generation });
  await phone.person.sees('停止生成');
  let deltaSeq = 0;
  const write = (text: string) => {
    talks.write(talk, messageId, text);
    deltaSeq += 1;
    talks.tell(talk, { type: 'run.delta', conversationId: talk.id, runId: messageId, messageId, deltaSeq, text });
  };
  return { phone, write };
}

/** Milliseconds of the processor for each of so many turns, one after another. */
async function busy(turn: () => void): Promise<number> {
  const clock = startClock();
  for (let count = 0; count < PIECES; count++) {
    turn();
    await wait(PACE_MS);
  }
  return clock() / PIECES;
}

async function measure() {
  const { phone, write } = await openAnswer();
  let written = 0;
  const tell = async (where: string, atMost: number) => {
    const steady = steadyWork();
    const idle = await busy(() => {});
    const ms = (await busy(() => writeOn(4))) - idle;
    figure(`processor time of a piece ${where}`, ms, ' ms');
    figure('the same, against steady work', (100 * ms) / steady, ' %', { atMost });
  };
  const writeOn = (length: number) => {
    const from = written % PARAGRAPH.length;
    write(PARAGRAPH.repeat(2 + length / PARAGRAPH.length).slice(from, from + length));
    written += length;
  };
  for (const length of LENGTHS) {
    writeOn(length - written);
    await wait(2000);
    await tell(`after ${length} letters`, 7);
  }
  phone.person.follow('velmora://work?reminders=1');
  await phone.person.sees('提醒偏好');
  await wait(2000);
  await tell('below another screen', 2);
  phone.end();
}

void measure().then(() => process.exit(0));
