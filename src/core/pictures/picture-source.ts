import type { ImageSource } from 'expo-image';
import { CLIENT, CLIENT_VERSION } from '@/core/http/client';
import type { Server } from '@/core/site/site-model';
import { useServer } from '@/core/site/site-store';
import { useToken } from '@/core/site/token';

const MOST_KEPT = 500;

/** By address and token. A picture is loaded anew whenever its source is another object, so that rows share theirs. */
const sources = new Map<string, ImageSource>();

/** The name under which the device keeps a picture of a site. */
export const pictureKey = ({ id }: Server, name: string): string => `${id}:${name}`;

function sourceOf(server: Server, path: string, token: string, name: string | undefined): ImageSource {
  const uri = server.apiUrl + path;
  const known = sources.get(`${uri}\n${token}`);
  if (known) return known;
  if (sources.size > MOST_KEPT) sources.clear();
  const headers = { Authorization: `Bearer ${token}`, 'X-Client': CLIENT, 'X-Client-Version': CLIENT_VERSION };
  const source: ImageSource = { uri, headers, ...(name && { cacheKey: pictureKey(server, name) }) };
  sources.set(`${uri}\n${token}`, source);
  return source;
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
