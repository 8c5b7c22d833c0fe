/** Over the years a list gets thousands of records, and each change writes anew what is kept of it for the next start. */
const MOST_STORED = 100;

/** For a query's `toStore`: as much of a long list as the device keeps. */
export const firstOf = <Item>(list: Item[]): Item[] => (list.length > MOST_STORED ? list.slice(0, MOST_STORED) : list);

export type ListRead = { data: readonly unknown[] | undefined; dataUpdatedAt: number };

/** Whether a list is surely all that there is, and no part that the last run has left: only then its length tells anything. */
export const isWhole = ({ data, dataUpdatedAt }: ListRead): boolean =>
  data !== undefined && (dataUpdatedAt > 0 || data.length < MOST_STORED);
