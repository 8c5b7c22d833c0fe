/** Over the years a list gets thousands of records, and each change writes anew what is kept of it for the next start. */
const MOST_STORED = 100;

/** For a query's `toStore`: as much of a long list as the device keeps, with whatever still waits, wherever it stands. */
export function firstOf<Item>(list: Item[], waits: (item: Item) => boolean = () => false): Item[] {
  if (list.length <= MOST_STORED) return list;
  const first = new Set([...list.filter(waits), ...list.filter((item) => !waits(item))].slice(0, MOST_STORED));
  return list.filter((item) => first.has(item));
}

export type ListRead = { data: readonly unknown[] | undefined; dataUpdatedAt: number };

/** Whether a list is surely all that there is, and no part that the last run has left: only then its length tells anything. */
export const isWhole = ({ data, dataUpdatedAt }: ListRead): boolean =>
  data !== undefined && (dataUpdatedAt > 0 || data.length < MOST_STORED);
