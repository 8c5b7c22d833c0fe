import type { ImageSource } from 'expo-image';
import { CLIENT, CLIENT_VERSION } from '@/core/http/client';
import type { Server } from '@/core/site/site-model';
import { useServer } from '@/core/site/site-store';
import { useToken } from '@/core/site/token';

const MOST_KEPT = 500;

const sources = new Map<string, ImageSource>();

/** Gives the same object for the same source: a picture is loaded anew whenever that is another one. */
function shared(source: ImageSource): ImageSource {
  const text = JSON.stringify(source);
  const known = sources.get(text);
  if (known) return known;
  if (sources.size > MOST_KEPT) sources.clear();
  sources.set(text, source);
  return source;
}

/** The name under which the device keeps a picture of a site. */
export const pictureKey = ({ id }: Server, name: string): string => `${id}:${name}`;

function sourceOf(server: Server, path: string, token: string, name: string | undefined): ImageSource {
  const headers = { Authorization: `Bearer ${token}`, 'X-Client': CLIENT, 'X-Client-Version': CLIENT_VERSION };
  return shared({ uri: server.apiUrl + path, headers, ...(name && { cacheKey: pictureKey(server, name) }) });
}

/**
 * A picture that only the signed-in may see; null without a path, which begins with "/api/", or a token. With a name
 * the device keeps it.
 */
export function usePictureSource(path: string | null, name?: string): ImageSource | null {
  const token = useToken();
  const { server } = useServer();
  return path && token ? sourceOf(server, path, token, name) : null;
}
