import { z } from 'zod';

/**
 * A list in an answer of the site. An entry that this app can't read, such as one of a kind that a newer site added,
 * is left out and takes none of the others with it.
 */
export const listOf = <Entry extends z.ZodType>(entry: Entry) =>
  z.array(z.unknown()).transform((entries) =>
    entries.flatMap((value) => {
      const read = entry.safeParse(value);
      return read.success ? [read.data] : [];
    }),
  );
