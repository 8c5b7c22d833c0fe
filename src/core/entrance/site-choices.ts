import type { Server } from '@/core/site/site-model';
import { useKnownServers, useServer } from '@/core/site/site-store';

/** The cloud sites, then the chosen one when they lack it. */
export function useSiteChoices(): Server[] {
  const known = useKnownServers();
  const { server, chosen } = useServer();
  return chosen && !known.some(({ id }) => id === server.id) ? [...known, server] : known;
}
