import { secureStore } from '@/platform/secure-store';
import { storage } from '@/platform/storage';
import { tokenKeyFor } from './site-model';

const TOKEN_KEY = 'vl.session';
const SESSION_KEY = 'vl.session';
const CACHE_KEY = 'vl.query-cache';

/**
 * Hands what the app kept when it knew only one site to that site. False when there is nothing of the kind.
 * The old cache is dropped rather than moved, since it fills itself again.
 */
export async function moveSingleSiteSlots(siteId: string): Promise<boolean> {
  const token = await secureStore.get(TOKEN_KEY).catch(() => null);
  const session = await storage.get(SESSION_KEY).catch(() => null);
  if (!token && !session) return false;
  try {
    if (token) {
      await secureStore.set(tokenKeyFor(siteId), token);
      await secureStore.remove(TOKEN_KEY);
    }
    if (session) {
      await storage.set(`vl.session:${siteId}`, session);
      await storage.remove(SESSION_KEY);
    }
    await storage.remove(CACHE_KEY);
  } catch {
    // Whatever stays behind only means that the user signs in again.
  }
  return true;
}
