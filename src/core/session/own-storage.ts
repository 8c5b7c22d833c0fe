import { storage } from '@/platform/storage';

/** Everything that the device keeps for the person who is signed in. */
const KEYS = ['vl.drafts', 'vl.outbox', 'vl.task-filters'] as const;
type Key = (typeof KEYS)[number];

const owners = new Map<Key, string>();

/** Only a sign-out empties the places, all of them, also those that nobody has used since the app started. */
export async function forgetOwnStorage(): Promise<void> {
  owners.clear();
  await Promise.allSettled(KEYS.map(storage.remove));
}

/** A place on the device for what belongs to the person who is signed in. */
export function ownStorage<Value>(key: Key) {
  async function read(employeeId: string): Promise<Value | null> {
    try {
      const stored: { employeeId: string; value: Value } | null = JSON.parse((await storage.get(key)) ?? 'null');
      return stored?.employeeId === employeeId ? stored.value : null;
    } catch {
      // What can't be read is as good as gone.
      return null;
    }
  }

  return {
    /** Gives what the last run of the app left for this person, once; from then on `write` keeps what is new. */
    async takeUp(employeeId: string): Promise<Value | null> {
      if (owners.get(key) === employeeId) return null;
      const left = await read(employeeId);
      owners.set(key, employeeId);
      return left;
    },
    write(value: Value) {
      const employeeId = owners.get(key);
      if (employeeId) void storage.set(key, JSON.stringify({ employeeId, value })).catch(() => {});
    },
  };
}
