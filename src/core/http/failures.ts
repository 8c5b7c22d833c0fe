import { type ErrorCode, ErrorCodes } from '@/contracts/errors';
import { ApiError } from './client';

// All that a caller ever asks about a failed call, so that every screen draws the same conclusion from it.

export const hasCode = (error: unknown, ...codes: ErrorCode[]): error is ApiError =>
  error instanceof ApiError && (codes as string[]).includes(error.code);

/** No word came back, or none of the site's own making: it may or may not have done what it was asked. */
export const isUnanswered = (error: unknown): error is ApiError =>
  error instanceof ApiError && (error.status === 0 || error.status >= 500 || error.code === 'INTERNAL');

/** Not even that it failed was said, by the site or whatever stands before it: the site may still be at it. */
export const isSilent = (error: unknown): boolean =>
  error instanceof ApiError && (error.status === 0 || error.status === 504);

/** The site has decided against it, and would again. */
export const isRefused = (error: unknown): error is ApiError => error instanceof ApiError && !isUnanswered(error);

/** Refused for the moment only, such as for coming too often: it says nothing of an earlier try. */
export const isPassing = (error: unknown): boolean =>
  error instanceof ApiError && (error.status === 429 || error.status === 408);

/** Nothing says yet whether the site has done it, or will. */
export const isUndecided = (error: unknown): boolean => isUnanswered(error) || isPassing(error);

/** Codes that say nothing of the object: none at all, as from a gateway that has lost the site, and the closed site's. */
const OF_NO_OBJECT = ['ERROR', 'SITE_SUSPENDED'];

/** The object is gone, or this person may not see it. */
export const isMissing = (error: unknown): error is ApiError =>
  isRefused(error) && (error.status === 404 || error.status === 403) && !OF_NO_OBJECT.includes(error.code);

/** What was read, or null where that is missing. */
export const ifThere = <Found>(reading: Promise<Found>): Promise<Found | null> =>
  reading.catch((error) => {
    if (isMissing(error)) return null;
    throw error;
  });

/** The site knows no such thing; an older one may not even know the address, and say so in any form. */
export const isUnknown = (error: unknown): error is ApiError => error instanceof ApiError && error.status === 404;

/** The object has changed, or ended, since the person saw it. */
export const isOvertaken = (error: unknown): error is ApiError =>
  hasCode(error, ErrorCodes.REVISION_CONFLICT, ErrorCodes.TERMINAL_STATE);
