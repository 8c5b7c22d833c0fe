import type { QueryClient, QueryKey } from '@tanstack/react-query';
import { createStore, type StoreApi, useStore } from 'zustand';
import { fetchAnew } from '@/core/query/fetch-anew';
import { onSignedIn } from '@/core/session/session';
import { type Words, writeAndTell } from './write';

/** What a save makes of the record. */
export type Change<Shown> = (record: Shown) => Shown;

/** What the site is being told of the record under a key, the latest last. */
type Unsaved<Shown> = StoreApi<Change<Shown>[]> & { queryKey: QueryKey };

/** For a record of the site of which each switch shows at once how it was flipped, whatever else is being saved. */
export function unsavedChanges<Shown extends object>(queryKey: QueryKey): Unsaved<Shown> {
  const store = createStore<Change<Shown>[]>(() => []);
  // Not at the sign-out, which itself sends what stood in a field that was still in use.
  onSignedIn(() => store.setState([], true));
  return Object.assign(store, { queryKey });
}

/**
 * The record as it will be once everything is saved. Until the site has answered, what it is being told shows over
 * whatever it says: an answer may be from before, and what failed is simply no longer laid over.
 */
export function useSaved<Shown>(unsaved: Unsaved<Shown>, record: Shown | undefined): Shown | undefined {
  const changes = useStore(unsaved);
  return record && changes.reduce<Shown>((now, change) => change(now), record);
}

/** Shows a change while it is written, and tells how that went; answers whether it is saved. */
export async function saveAtOnce<Shown>(
  client: QueryClient,
  unsaved: Unsaved<Shown>,
  change: Change<Shown>,
  write: Promise<unknown>,
  words: Words,
): Promise<boolean> {
  const { queryKey } = unsaved;
  unsaved.setState((all) => [...all, change], true);
  const saved = await writeAndTell(write, words);
  // After the next sign-in the record is somebody else's.
  if (saved && unsaved.getState().includes(change)) {
    await client.cancelQueries({ queryKey, exact: true });
    client.setQueryData<Shown>(queryKey, (record) => record && change(record));
  }
  unsaved.setState((all) => all.filter((one) => one !== change), true);
  if (unsaved.getState().length === 0) void fetchAnew(client, { queryKey, exact: true });
  return saved !== null;
}
