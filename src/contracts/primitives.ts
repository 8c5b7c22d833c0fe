import { z } from 'zod';

// Building blocks of the records in this folder; nothing else imports them.

// zod's own `uuid()` refuses ids such as 11111111-1111-1111-1111-111111111111, which a site may send.
const UUID = /^[0-9a-f]{8}-(?:[0-9a-f]{4}-){3}[0-9a-f]{12}$/i;

/** An id that the app sends. Ids that the site sends are any text. */
export const uuid = (message?: string) => z.string(message).regex(UUID, message);

/** An instant that the app sends: seconds and an offset are demanded, which `iso.datetime` alone does not. */
export const zonedDateTime = () => z.iso.datetime({ offset: true }).regex(/T\d\d:\d\d:\d\d/);

/** An instant that the site sends of what can't be shown without one. */
export const readableTime = () => z.string().refine((text) => !Number.isNaN(Date.parse(text)));

/** "2026-03-09". Only the form counts, not the calendar. */
export const dayKey = (message?: string) => z.string(message).regex(/^\d{4}-\d{2}-\d{2}$/, message);

/** Made by the app for one write, so that the site recognises a repeated one. */
export const actionId = () => z.string().min(1).max(80);

/** Trimmed text that may be empty; its length counts after trimming. */
export const trimmedText = (max: number, tooLong?: string) => z.string().trim().max(max, tooLong);

/** Trimmed text that must hold something. */
export const filledText = (max: number, empty?: string, tooLong?: string) =>
  z.string().trim().min(1, empty).max(max, tooLong);

/** A whole number out of a query string. */
export const integerFromQuery = () => z.coerce.number().int();

/** Any JSON object. `z.record` of anything says the same but checks key by key, which costs every event. */
export const jsonObject = z.looseObject({});

/** Keeps each stored field that is valid by itself and gives the others their defaults. */
export function repair<Fields extends z.ZodObject>(
  record: Fields,
  defaults: z.infer<Fields>,
  stored: unknown,
): z.infer<Fields> {
  const found = Object(stored) as Record<string, unknown>;
  const fields = Object.entries(record.shape).map(([key, field]) => {
    const parsed = z.safeParse(field, found[key]);
    return [key, parsed.success ? parsed.data : defaults[key]];
  });
  return record.parse(Object.fromEntries(fields));
}
