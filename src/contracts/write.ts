import { z } from 'zod';
import { actionId } from './primitives';

/** Heads every write on an existing object; the site refuses it when the object has moved on meanwhile. */
export const WriteEnvelope = z.object({
  actionId: actionId(),
  /** The object's `revision` that the person saw. */
  expectedRevision: z.int().nonnegative(),
});
export type WriteEnvelope = z.infer<typeof WriteEnvelope>;
