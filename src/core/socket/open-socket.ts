import { io, type Socket } from 'socket.io-client';
import { RT_NAMESPACE } from '@/contracts/realtime';
import { CLIENT, CLIENT_VERSION } from '@/core/http/client';
import type { Server } from '@/core/site/site-model';
import { getServer } from '@/core/site/site-store';
import { getToken } from '@/core/site/token';

export const RECONNECT_MAX_MS = 10_000;

/** Only the current site's token is known, so a socket that outlives its site for a moment must get none. */
const tokenFor = async (site: Server) => (getServer().id === site.id ? getToken() : null);

/** A socket to the site, not connected yet. Every attempt to connect asks anew for the token. */
export function openSocket(site: Server): Socket {
  return io(site.apiUrl + RT_NAMESPACE, {
    path: '/socket.io',
    transports: ['websocket', 'polling'],
    tryAllTransports: true,
    autoConnect: false,
    reconnectionDelayMax: RECONNECT_MAX_MS,
    auth: async (answer) => answer({ token: await tokenFor(site), client: CLIENT, clientVersion: CLIENT_VERSION }),
  });
}
