import { storage } from '@/platform/storage';

const STORAGE_KEY = 'vl.push.followed';
const MOST_KEPT = 50;

let followed: Promise<string[]> | null = null;

const readFollowed = async (): Promise<string[]> => {
  try {
    return JSON.parse((await storage.get(STORAGE_KEY)) ?? '[]');
  } catch {
    return [];
  }
};

/**
 * Whether this tap has led nobody anywhere yet. The one that opened the app may come twice, and again hours later: Android
 * starts an app that it has ended with whatever opened it first. So the device remembers them, the latest first.
 */
export async function isNewTap(tap: string): Promise<boolean> {
  followed ??= readFollowed();
  const known = await followed;
  const others = known.filter((one) => one !== tap);
  const isNew = others.length === known.length;
  known.splice(0, known.length, tap, ...others.slice(0, MOST_KEPT - 1));
  void storage.set(STORAGE_KEY, JSON.stringify(known)).catch(() => {});
  return isNew;
}
