import { isUndecided } from '@/core/http/failures';
import { type Random, randomOf } from '@/core/random.fixture';
import type { Person } from '../../../local-site/enterprise';
import type { Problem } from '../../../local-site/http';
import { InProcessSite } from '../../../local-site/in-process';
import * as insist from './insist';

/** How many storms to play; more of them with STORMS=1000. */
const STORMS = Number(process.env.STORMS ?? 50);

/** All of a clock that storms move: whatever waits goes on in its own time. */
const WAITS = ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'setImmediate', 'clearImmediate'] as const;
const OTHERS = ['nextTick', 'queueMicrotask', 'performance', 'hrtime'] as const;

const pass = (ms: number) => jest.setSystemTime(Date.now() + ms);

/**
 * Has Lin's device reach a site over a line that loses every third call, and as many answers, some of which only after
 * the app has waited for long, and that refuses some for coming too often. A `busySite` makes some things only long after
 * the app has given up waiting.
 */
export function testInStorms(
  told: string,
  storm: (site: InProcessSite, lin: Person, random: Random) => Promise<void>,
  { busySite = false } = {},
) {
  test(`${STORMS} storms: ${told}`, async () => {
    jest.useFakeTimers({ now: Date.now(), doNotFake: [...WAITS, ...OTHERS] });
    jest.spyOn(insist, 'pause').mockImplementation(async (ms) => pass(ms));
    for (let seed = 0; seed < STORMS; seed++) {
      const random = randomOf(seed);
      const site = new InProcessSite();
      const lin = site.enterprise.named('lin');
      globalThis.fetch = lineOf(site, lin, random, busySite);
      await storm(site, lin, random).catch((error) => {
        error.message = `In storm ${seed}: ${error.message}`;
        throw error;
      });
    }
    jest.useRealTimers();
  });
}

function lineOf(site: InProcessSite, me: Person, random: Random, busySite: boolean): typeof fetch {
  let late: { at: number; arrive: () => unknown }[] = [];
  const cutSometimes = () => {
    // The line is not to blame then.
    if (late.length) return pass(100);
    pass(random.chance(0.1) ? 20_000 : 100);
    if (random.chance(0.3)) throw new TypeError('Network request failed');
  };
  const arriveLate = () => {
    const due = late.filter(({ at }) => at <= Date.now());
    late = late.filter((one) => !due.includes(one));
    for (const { arrive } of due) arrive();
  };
  return async (input, { method = 'GET', body } = {}) => {
    cutSometimes();
    arriveLate();
    if (random.chance(0.1)) return Response.json({ code: 'RATE_LIMITED' }, { status: 429 });
    const { pathname, search } = new URL(String(input));
    const path = pathname.replace('/api/v1', '') + search;
    const asked = body ? JSON.parse(String(body)) : undefined;
    if (busySite && method === 'POST' && random.chance(0.2)) {
      late.push({ at: Date.now() + random.below(35_000), arrive: () => site.ask(me, method, path, asked) });
      pass(20_000);
      throw new TypeError('Network request failed');
    }
    const answer = await Promise.resolve()
      .then(() => site.ask(me, method, path, asked))
      .then(
        (given) => Response.json(given ?? null),
        ({ status, code, message }: Problem) => Response.json({ code, message }, { status }),
      );
    cutSometimes();
    return answer;
  };
}

/** What a write failed with; null when it went well. */
export const failureIfAny = (write: Promise<unknown>): Promise<unknown> =>
  write.then(
    () => null,
    (reason: unknown) => reason,
  );

/** Sends one form, each time as somebody wants it then, until an answer comes; gives what they wanted last. */
export async function sendUntilAnswered<Wish>(
  newWish: () => Wish,
  send: (wish: Wish) => Promise<unknown>,
): Promise<Wish> {
  for (;;) {
    const wish = newWish();
    try {
      await send(wish);
      return wish;
    } catch (error) {
      if (!isUndecided(error)) throw error;
    }
  }
}
