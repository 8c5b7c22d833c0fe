type Answer = { status?: number; body?: unknown; text?: string };
/** An answer, one made when asked, or "offline" for a request that gets none. */
export type Route = Answer | 'offline' | ((call: Call) => Answer | 'offline' | Promise<Answer | 'offline'>);

export type Call = { route: string; url: string; headers: Record<string, string>; body: unknown };

/**
 * Stands in for the network: routes are written as "GET /auth/session", and anything else is answered 404.
 * Returns the calls, which grow as they come.
 */
export function fakeSite(routes: Record<string, Route> = {}): Call[] {
  const calls: Call[] = [];
  globalThis.fetch = async (input, init) => {
    const url = String(input);
    const { pathname, search } = new URL(url);
    const route = `${init?.method ?? 'GET'} ${pathname.replace('/api/v1', '')}${search}`;
    const body = typeof init?.body === 'string' ? JSON.parse(init.body) : undefined;
    const call = { route, url, headers: init?.headers as Record<string, string>, body };
    calls.push(call);
    const found = routes[route] ?? { status: 404 };
    const answer = await Promise.race([typeof found === 'function' ? found(call) : found, aborted(init?.signal)]);
    if (answer === 'offline') throw new TypeError('Network request failed');
    const {
      status = 200,
      body: json = status >= 400 && status < 500 ? { code: 'REFUSED' } : null,
      text = JSON.stringify(json),
    } = answer;
    return new Response(status === 204 ? null : text, { status });
  };
  return calls;
}

const aborted = (signal?: AbortSignal | null): Promise<'offline'> =>
  new Promise((resolve) => {
    if (signal?.aborted) resolve('offline');
    signal?.addEventListener('abort', () => resolve('offline'));
  });

export const routesOf = (calls: Call[]): string[] => calls.map(({ route }) => route);
