import { ErrorCodes } from '@/contracts/errors';
import { hasCode, isUnanswered } from '@/core/http/failures';
import { askAgain } from '@/core/http/insist';
import { newActionId } from './action-id';

/** What was asked of the site without an answer, by what it was asked of. */
const unanswered = new Map<string, { asked: string; actionId: string }>();

/**
 * Has the site do what a person asks for once, however often they have to press. A try whose answer was lost may have
 * been carried out: the next one for the same goes out under its name, also from another screen, and the site does
 * nothing twice. It then answers as before, or says that it did this already, which gives undefined. The first repetition
 * comes by itself, so that nobody hears of an answer that was lost alone.
 *
 * `of` names the object and the kind of write. `asked` is all that the person chose, and nothing that changes by itself,
 * such as the object's revision.
 */
export async function writeOnce<Answer>(
  of: string,
  asked: unknown,
  write: (actionId: string) => Promise<Answer>,
  newId: () => string = newActionId,
): Promise<Answer | undefined> {
  const text = JSON.stringify(asked);
  const before = unanswered.get(of);
  const tried = before?.asked === text ? before : { asked: text, actionId: newId() };
  unanswered.set(of, tried);
  const forget = () => unanswered.get(of) === tried && unanswered.delete(of);
  try {
    const answer = await askAgain(() => write(tried.actionId));
    forget();
    return answer;
  } catch (error) {
    if (!isUnanswered(error)) forget();
    if (hasCode(error, ErrorCodes.DUPLICATE_ACTION)) return undefined;
    throw error;
  }
}
