/** A table for keys that the site sends. It inherits nothing, so that a key such as "constructor" finds nothing. */
export const lookupTable = <Entry>(entries: Record<string, Entry>): Readonly<Record<string, Entry>> =>
  Object.assign(Object.create(null), entries);
