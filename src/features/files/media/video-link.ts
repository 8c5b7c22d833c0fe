import { ApiError } from '@/core/http/client';
import type { VideoSource } from '@/platform/video-types';

const TIMEOUT_MS = 20_000;

const pathOf = (url: string): string => url.replace(/^[a-z][a-z\d+.-]*:\/\/[^/?#]*/i, '');

/**
 * Finds out what a player can open: a site hands out its videos itself, to requests with the client's headers, or
 * leads to where they lie, where nobody else's headers belong.
 */
export const resolveVideoLink = (url: string, headers: Record<string, string>): Promise<VideoSource> =>
  new Promise((resolve, reject) => {
    // Unlike fetch, this kind of request can be ended as soon as the answer begins.
    const probe = new XMLHttpRequest();
    let decided = false;
    const fail = (status: number) => {
      const code = status === 0 ? 'NETWORK' : status >= 500 ? 'INTERNAL' : 'ERROR';
      reject(new ApiError(code, '', status));
    };
    const decide = () => {
      if (decided) return;
      decided = true;
      const { status, responseURL } = probe;
      const end = responseURL || url;
      probe.abort();
      if (status === 0) fail(0);
      else if (pathOf(end) !== pathOf(url)) resolve({ uri: end });
      else if (status >= 200 && status < 300) resolve({ uri: url, headers });
      else fail(status);
    };
    probe.open('GET', url);
    probe.responseType = 'arraybuffer';
    probe.timeout = TIMEOUT_MS;
    for (const [name, value] of Object.entries(headers)) probe.setRequestHeader(name, value);
    probe.setRequestHeader('Range', 'bytes=0-0');
    // The address is only known a step after the headers have come.
    probe.onreadystatechange = () => {
      if (probe.readyState >= XMLHttpRequest.HEADERS_RECEIVED) setTimeout(decide);
    };
    probe.onerror = decide;
    probe.ontimeout = decide;
    probe.send();
  });
