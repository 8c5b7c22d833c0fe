import { z } from 'zod';
import { textOrNull } from './detail';

/** What the site puts into the `code` of an error body. The app adds a few codes of its own in its HTTP client. */
export const ErrorCodes = z.enum([
  'UNAUTHENTICATED',
  'FORBIDDEN',
  'NOT_FOUND',
  'VALIDATION_FAILED',
  'REVISION_CONFLICT',
  'DUPLICATE_ACTION',
  'TERMINAL_STATE',
  'DEVICE_TOKEN_INVALID',
  'RATE_LIMITED',
  'ACCOUNT_DISABLED',
  'INSUFFICIENT_BALANCE',
  'STORAGE_QUOTA_EXCEEDED',
  'NO_AVAILABLE_MODEL',
  'FEATURE_DISABLED',
  'CLIENT_OUTDATED',
  'SITE_SUSPENDED',
  'SITE_OFFLINE',
  'SITE_TIMEOUT',
  'REMOTE_ASSIST_OFF',
  'RELAY_DENIED',
  'DEPLOYMENT_TOKEN_INVALID',
  'MANAGED_BY_CONTROL_PLANE',
  'PUSH_DEVICE_UNKNOWN',
  'INTERNAL',
]).enum;
export type ErrorCode = keyof typeof ErrorCodes;

/** The body of a refusal. A proxy before the site may put anything into it, or in its place. */
export const ErrorAnswer = z
  .object({ code: textOrNull, message: textOrNull, details: z.unknown().optional() })
  .catch({ code: null, message: null });
export type ErrorAnswer = z.infer<typeof ErrorAnswer>;
