import { isUnanswered } from '@/core/http/failures';
import type { Random } from '@/core/random.fixture';
import type { Person } from '../../../local-site/enterprise';
import type { Problem } from '../../../local-site/http';
import type { InProcessSite } from '../../../local-site/in-process';

/** Has somebody's device reach a site over a line that loses every third call, and as many answers. */
export function putOnBadLine(site: InProcessSite, me: Person, random: Random): void {
  const cutSometimes = () => {
    if (random.chance(0.3)) throw new TypeError('Network request failed');
  };
  globalThis.fetch = async (input, { method = 'GET', body } = {}) => {
    cutSometimes();
    const { pathname, search } = new URL(String(input));
    const path = pathname.replace('/api/v1', '') + search;
    const asked = body ? JSON.parse(String(body)) : undefined;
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
      if (!isUnanswered(error)) throw error;
    }
  }
}
