import { z } from 'zod';

/** So many entries of a kind are read before it pays to compile their reader, for which the first ones would wait. */
const WORTH_COMPILING = 200;

/**
 * A list in an answer of the site. An entry that this app can't read, such as one of a kind that a newer site added,
 * is left out and takes none of the others with it.
 */
export const listOf = <Entry extends z.ZodType>(entry: Entry) => {
  let seen = 0;
  return z.array(z.unknown()).transform((entries) => {
    seen += entries.length;
    const how = seen < WORTH_COMPILING ? { jitless: true } : undefined;
    return entries.flatMap((value) => {
      const read = entry.safeParse(value, how);
      return read.success ? [read.data] : [];
    });
  });
};
