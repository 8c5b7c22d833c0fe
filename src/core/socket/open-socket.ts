import { io, type ManagerOptions, type Socket } from 'socket.io-client';
import { RT_NAMESPACE } from '@/contracts/socket';
import { CLIENT, CLIENT_VERSION } from '@/core/http/client';
import { getServer } from '@/core/site/site-store';
import { getToken } from '@/core/site/token';

export const RECONNECT_MAX_MS = 5000;

/** Only the current site's token is known, so a socket that outlives its site for a moment must get none. */
const tokenFor = async (origin: string) => (getServer().apiUrl === origin ? getToken() : null);

/** A socket to the site, not connected yet. Every attempt to connect asks anew for the token. */
export function openSocket(origin: string, options: Partial<ManagerOptions> = {}): Socket {
  return io(origin + RT_NAMESPACE, {
    path: '/socket.io',
    transports: ['websocket', 'polling'],
    tryAllTransports: true,
    autoConnect: false,
    reconnectionDelayMax: RECONNECT_MAX_MS,
    auth: async (answer) => answer({ token: await tokenFor(origin), client: CLIENT, clientVersion: CLIENT_VERSION }),
    ...options,
  });
}
