import type { z } from 'zod';

/** A part of an answer that a screen can do without: whatever a newer site puts there instead counts as absent. */
export const detail = <Value extends z.ZodType>(value: Value) => value.optional().catch(undefined);
