import { ErrorCodes } from '@/contracts/errors';
import { ApiError } from '@/core/http/client';

/** Whether a failed read means that the object is gone, or that the user may not see it. */
export const isMissing = (error: unknown): boolean =>
  error instanceof ApiError && (error.status === 404 || error.status === 403);

/** Whether a call got no answer, so that nobody knows whether the site has carried it out. */
export const isNetworkError = (error: unknown): boolean => error instanceof ApiError && error.status === 0;

/** Tells a query of one object when to try again: never when it is missing, and twice otherwise. */
export const retryUnlessMissing = (failures: number, error: unknown): boolean => failures < 2 && !isMissing(error);

/** Whether a write was refused because the object has changed, or ended, since the user saw it. */
export const isOvertaken = (error: unknown): boolean =>
  error instanceof ApiError &&
  (error.code === ErrorCodes.REVISION_CONFLICT || error.code === ErrorCodes.TERMINAL_STATE);

/**
 * Passes a write on, and has what it touches fetched anew once it has gone through; also when it was overtaken, or when
 * nobody knows what became of it, as the next press would be refused then. `refresh` gets the error, if there was one.
 */
export function refreshAfter<Answer>(write: Promise<Answer>, refresh: (error?: unknown) => unknown): Promise<Answer> {
  write.then(
    () => refresh(),
    (error) => {
      if (isOvertaken(error) || isNetworkError(error)) refresh(error);
    },
  );
  return write;
}
