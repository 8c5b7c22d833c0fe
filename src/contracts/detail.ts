import { z } from 'zod';

// The parts of an answer that a screen can do without. Whatever a newer or an odder site puts in their place counts as
// absent, so that the rest of the record shows. Only what tells a thing apart, or gives it its place, is demanded. These
// are for answers alone: what the app sends is checked strictly.

export const detail = <Value extends z.ZodType>(value: Value) => value.optional().catch(undefined);

/** For records that say null of what is absent. */
export const orNull = <Value extends z.ZodType>(value: Value) => value.nullable().catch(null);

export const text = z.string().catch('');
export const textOrNull = orNull(z.string());
/** Null or left out. */
export const optionalText = detail(z.string().nullable());
export const flag = z.boolean().catch(false);
export const count = z.number().catch(0);
