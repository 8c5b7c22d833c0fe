import { hashKey, type QueryClient, type QueryKey } from '@tanstack/react-query';

/** How often something happened to a record that a read under way may not know of. */
const changes = new Map<string, number>();
const changesOf = (queryKey: QueryKey): number => changes.get(hashKey(queryKey)) ?? 0;

/** So many reads in a row are overtaken before one shows all the same: of a busy plan, something new is told all the time. */
const MOST_READS = 3;

/**
 * Reads a record, and again if it changed meanwhile: the first answer would bring back what was before, such as a
 * question that has just been answered.
 */
export async function readSettled<Answer>(
  queryKey: QueryKey,
  read: () => Promise<Answer>,
  most = MOST_READS,
): Promise<Answer> {
  // All who hear of one event do so in the same step, and share one read.
  await null;
  const before = changesOf(queryKey);
  const answer = await read();
  return most === 1 || changesOf(queryKey) === before ? answer : readSettled(queryKey, read, most - 1);
}

/** Tells the reads under way that their record has changed. */
export const noteChange = (queryKey: QueryKey): void => void changes.set(hashKey(queryKey), changesOf(queryKey) + 1);

/** Fetches a changed record if something shows it, and settles when it is there. Nothing else is fetched. */
export function readAnew(client: QueryClient, queryKey: QueryKey): Promise<void> {
  noteChange(queryKey);
  return client.invalidateQueries({ queryKey, exact: true }, { cancelRefetch: false });
}
