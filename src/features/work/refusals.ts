import { isMissing, isOvertaken, isUnanswered } from '@/core/http/failures';

/** Tells a query of one object when to try again: never when it is missing, and twice otherwise. */
export const retryUnlessMissing = (failures: number, error: unknown): boolean => failures < 2 && !isMissing(error);

/**
 * Passes a write on, and has what it touches fetched anew once it has gone through; also when the object is no longer
 * what the person saw, or when nobody knows what became of the write, as the next press would be refused then.
 */
export function refreshAfter<Answer>(write: Promise<Answer>, refresh: () => unknown): Promise<Answer> {
  write.then(refresh, (error) => {
    if (isOvertaken(error) || isMissing(error) || isUnanswered(error)) refresh();
  });
  return write;
}
