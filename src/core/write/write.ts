import { errorMessage } from '@/core/http/client';
import { sessionNow } from '@/core/session/session';
import { toast } from '@/ui';

export type Words = {
  /** Said when it went well; without it the screen itself shows what changed. */
  done?: string;
  /** Said when the failure has no words of its own. */
  failed?: string;
};

/** Says why something failed: in the site's words or, where it has none, in those of the caller. */
export const tellFailure = (error: unknown, failed?: string): void => toast(errorMessage(error, failed), 'error');

/**
 * Waits for a write to the site and tells how it went, unless somebody else has signed in since; gives what the site
 * answered, or null when it failed.
 */
export async function writeAndTell<Answer>(
  write: Promise<Answer>,
  { done, failed }: Words = {},
): Promise<{ answer: Answer } | null> {
  const writer = sessionNow();
  const isForOther = () => writer && (sessionNow() ?? writer).employeeId !== writer.employeeId;
  try {
    const answer = await write;
    if (done && !isForOther()) toast(done, 'success');
    return { answer };
  } catch (error) {
    if (!isForOther()) tellFailure(error, failed);
    return null;
  }
}
