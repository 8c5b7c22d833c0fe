import { ErrorCodes } from '@/contracts/errors';
import { api, request } from '@/core/http/client';
import { hasCode, isOvertaken, isUnanswered, isUnknown } from '@/core/http/failures';
import { askAgain } from '@/core/http/insist';
import { ownName } from '@/core/session/session';
import { newActionId } from './action-id';

/** What was asked of the site without an answer, by what it was asked of. */
const unanswered = new Map<string, { asked: unknown; actionId: string; revision: number }>();

type WriteOptions<Asked> = {
  newId?: () => string;
  /**
   * Learns before other words go out what became of those that got no answer, and gives the revision that they have
   * made, or 0. See `settle.ts`.
   */
  settle?: (lost: Asked) => Promise<number>;
};

const isSame = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other);

/**
 * Has the site do what a person asks for once, however often they have to press. A try whose answer was lost may have
 * been carried out: the next one for the same goes out under its name, also from another screen, and the site does
 * nothing twice. It then answers as before, or says that it did this already, which gives undefined. The first repetition
 * comes by itself, so that nobody hears of an answer that was lost alone.
 *
 * `of` names the object and the kind of write. `asked` is all that the person chose, and nothing that changes by itself,
 * such as the object's revision. `write` is told the revision that an earlier try has made, or 0.
 */
export async function writeOnce<Answer, Asked>(
  of: string,
  asked: Asked,
  write: (actionId: string, madeBefore: number) => Promise<Answer>,
  { newId = newActionId, settle }: WriteOptions<Asked> = {},
): Promise<Answer | undefined> {
  const name = ownName(of);
  const before = unanswered.get(name);
  const isRepeated = before !== undefined && isSame(before.asked, asked);
  const forgetIfKnown = (error: unknown) => {
    if (!isUnanswered(error)) unanswered.delete(name);
    throw error;
  };
  const revision = before && !isRepeated && settle ? await settle(before.asked as Asked).catch(forgetIfKnown) : 0;
  const tried = isRepeated ? before : { asked, actionId: newId(), revision };
  unanswered.set(name, tried);
  const forget = () => unanswered.get(name) === tried && unanswered.delete(name);
  try {
    const answer = await askAgain(() => write(tried.actionId, tried.revision));
    forget();
    return answer;
  } catch (error) {
    if (!isUnanswered(error)) forget();
    if (hasCode(error, ErrorCodes.DUPLICATE_ACTION)) return undefined;
    throw error;
  }
}

/**
 * Takes a refusal for success where the object is already what was wanted, as another device was faster. Not for what
 * comes with a person's own words: they must know that these went nowhere.
 */
export const unlessSo = <Answer>(write: Promise<Answer>, isSo: () => Promise<boolean>): Promise<Answer | undefined> =>
  write.catch(async (error) => {
    if (!isOvertaken(error) || !(await isSo().catch(() => false))) throw error;
    return undefined;
  });

/** What was posted without a name and without an answer. */
const doubtful = new Set<string>();

/**
 * The same for what comes to nothing a second time, such as publishing, and needs no name: the site takes it again as it
 * is, or refuses it as over, which after a lost answer says that it is done. That gives undefined, too. `isDone` tells
 * how else the site says so.
 */
export async function postOnce(path: string, body: object = {}, isDone = isOvertaken): Promise<unknown> {
  const said = ownName(`${path} ${JSON.stringify(body)}`);
  const post = () =>
    api.post(path, body).catch((error) => {
      if (isUnanswered(error)) doubtful.add(said);
      else if (doubtful.delete(said) && isDone(error)) return undefined;
      throw error;
    });
  const answer = await askAgain(post);
  doubtful.delete(said);
  return answer;
}

/** Deletes what may be gone already, by an earlier try or another device. */
export const deleteOnce = (path: string): Promise<unknown> =>
  askAgain(() => request('DELETE', path)).catch((error) => {
    if (!isUnknown(error)) throw error;
  });
