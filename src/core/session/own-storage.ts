import { storage } from '@/platform/storage';
import { onSignedOut } from './session';

/** A place on the device for what belongs to the person who is signed in. Nothing but a sign-out empties it. */
export function ownStorage<Value>(key: string) {
  let owner: string | null = null;
  onSignedOut(() => {
    owner = null;
    return storage.remove(key).catch(() => {});
  });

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
      if (owner === employeeId) return null;
      const left = await read(employeeId);
      owner = employeeId;
      return left;
    },
    write(value: Value) {
      if (owner) void storage.set(key, JSON.stringify({ employeeId: owner, value })).catch(() => {});
    },
  };
}
