import { getServer } from '@/core/site/site-store';
import { deleteDownloads } from '@/platform/downloads';
import { storage } from '@/platform/storage';

/** Everything that the device keeps for the person who is signed in. */
const KEYS = [
  'vl.drafts',
  'vl.outbox',
  'vl.unsent-texts',
  'vl.task-filters',
  'vl.folded-chats',
  'vl.recording',
  'vl.dictated',
  'vl.picking',
  'vl.results',
  'vl.untold-reads',
] as const;
type Key = (typeof KEYS)[number];
type Stored<Value> = { owner: string; value: Value };

/** Whose each place is since it was taken up. The end of a sign-in begins another list. */
let owners = new Map<Key, string>();

const ownerOf = (employeeId: string): string => `${getServer().id}/${employeeId}`;

/** Each site has places of its own: whoever works on another one meanwhile finds their words again. */
const placeOf = (key: Key): string => `${key}:${getServer().id}`;

async function read(key: Key): Promise<Stored<unknown> | null> {
  try {
    // Older builds had one place for all sites.
    return JSON.parse((await storage.get(placeOf(key))) ?? (await storage.get(key)) ?? 'null');
  } catch {
    // What can't be read is as good as gone.
    return null;
  }
}

/** Where the system's pickers leave copies of what somebody chose: a file that is not uploaded yet has no other. */
const PICKED_FOLDERS = ['DocumentPicker', 'ImagePicker', 'ImageManipulator'];

/** Empties the site's places, all of them, also those that nobody has used since the app started. */
export async function forgetOwnStorage(): Promise<void> {
  leaveOwnStorage();
  const places = KEYS.flatMap((key) => [placeOf(key), key]);
  await Promise.allSettled([...places.map(storage.remove), ...PICKED_FOLDERS.map(async (one) => deleteDownloads(one))]);
}

const WORDS: readonly Key[] = ['vl.drafts', 'vl.outbox', 'vl.unsent-texts', 'vl.dictated'];

/** Whether something that the person has written or said is only here, and would go with `forgetOwnStorage`. */
export async function holdsUnsentWords(): Promise<boolean> {
  const places = await Promise.all(WORDS.map(read));
  return places.some((place) => Object.keys(Object(place?.value)).length > 0);
}

/** Leaves the places as they are, for whoever comes back: the site may end a sign-in while somebody writes. */
export function leaveOwnStorage(): void {
  owners = new Map();
}

/** Forgets what waits there for somebody else. */
export async function keepOwnStorageOf(employeeId: string): Promise<void> {
  const places = await Promise.all(KEYS.map(read));
  if (places.some((place) => place && place.owner !== ownerOf(employeeId))) await forgetOwnStorage();
}

/** A place on the device for what belongs to the person who is signed in. */
export function ownStorage<Value>(key: Key) {
  return {
    /** Gives what was left for this person, once; from then on `write` keeps what is new. */
    async takeUp(employeeId: string): Promise<Value | null> {
      const owner = ownerOf(employeeId);
      if (owners.get(key) === owner) return null;
      const known = owners;
      const left = await read(key);
      if (known !== owners) return null;
      owners.set(key, owner);
      return left?.owner === owner ? (left.value as Value) : null;
    },
    write(value: Value) {
      const owner = owners.get(key);
      if (owner)
        void storage.set(placeOf(key), JSON.stringify({ owner, value } satisfies Stored<Value>)).catch(() => {});
    },
  };
}
