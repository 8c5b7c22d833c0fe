import { setTimeout as wait } from 'node:timers/promises';
import type { Script } from 'node:vm';
import { rememberedBy } from '../journeys/fixtures';
import { sampleManyTalks } from '../local-site/chats/long-samples';
import { startSite } from '../local-site/server';
import { loadBundle } from '../phone/bundle';
import { Phone } from '../phone/phone';
import { buildAndroidScript } from '../scripts/build.mjs';
import { figure } from './figures';
import { startClock, steadyWork } from './phone-time';

const CONVERSATIONS = 500;
const ROUNDS = 41;

/** What the device of somebody with many conversations remembers once the app has been used. */
async function filledStore(app: Script) {
  const site = await startSite();
  const owner = site.enterprise.named('chen');
  sampleManyTalks(site.talks, site.enterprise, owner, CONVERSATIONS);
  const store = rememberedBy(site, owner);
  const phone = new Phone({ origin: site.origin, store });
  phone.start(app);
  await wait(6000);
  phone.end();
  await site.close();
  return store;
}

/** Counts the modules there are and those that run. The bundle hands each to `__d`, a function that it brings itself. */
function countModules({ world }: Phone['system']) {
  const counted = { all: 0, run: 0 };
  type Define = (run: (...given: unknown[]) => unknown, ...rest: unknown[]) => void;
  let define: Define | undefined;
  const countAndDefine: Define = (run, ...rest) => {
    counted.all += 1;
    const countAndRun = (...given: unknown[]) => {
      counted.run += 1;
      return run(...given);
    };
    define?.(countAndRun, ...rest);
  };
  Object.defineProperty(world, '__d', {
    get: () => (define ? countAndDefine : undefined),
    set: (real: Define) => {
      define = real;
    },
  });
  return counted;
}

/** Starts the app and gives the milliseconds until the first rows stand, and what has run by then. */
async function startOnce(app: Script, store: Record<string, string>) {
  const clock = startClock();
  // Without a site: the rows are those of the last time.
  const phone = new Phone({ store: { ...store } });
  const modules = countModules(phone.system);
  const { world } = phone.system;
  const shown = new Promise<{ ms: number; hasSchemas: boolean }>((done) => {
    let isUncovered = false;
    const look = () => {
      if (!isUncovered || !phone.person.reads().includes('同事对话')) return;
      // The library that reads records leaves this behind when it runs.
      done({ ms: clock(), hasSchemas: '__zod_globalConfig' in world });
    };
    // Android takes the start picture away while the app's task goes on, and shows what was drawn once its task is over.
    phone.system.onUncovered = () => {
      isUncovered = true;
      look();
    };
    phone.views.onChange = () => isUncovered && setImmediate(look);
  });
  phone.start(app);
  const state = await shown;
  phone.end();
  return { ...state, ...modules };
}

async function measure() {
  const app = loadBundle(await buildAndroidScript());
  const store = await filledStore(app);
  const ratios: number[] = [];
  let last = { all: 0, run: 0, hasSchemas: false };
  for (let round = 0; round < ROUNDS; round++) {
    const steady = steadyWork();
    const { ms, ...counted } = await startOnce(app, store);
    ratios.push(ms / steady);
    last = counted;
  }
  ratios.sort((a, b) => a - b);
  figure('modules run before the first row', last.run, ` of ${last.all}`);
  figure('schemas among them, which only answers need', Number(last.hasSchemas), '', { atMost: 0 });
  figure('processor time until then, against steady work', ratios[ROUNDS >> 1]!, ' times', { atMost: 0.75 });
}

void measure().then(() => process.exit(0));
