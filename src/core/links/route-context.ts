type RouteContext = { conversationId: string | null };

let context: RouteContext = { conversationId: null };

/** What is on screen, for those who would tell of it. In the background it stays what it was. */
export const getRouteContext = (): RouteContext => context;

export function setRouteContext(next: RouteContext): void {
  context = next;
}

type Params = Record<string, string | string[] | undefined>;

/** The conversation that a route shows: its own, or the one inside a collaboration space. */
export function routeContextOf(segments: string[], { id, c }: Params): RouteContext {
  const shown = { 'chat/[id]': id, 'project/[id]': c }[segments.slice(-2).join('/')];
  return { conversationId: (Array.isArray(shown) ? shown[0] : shown) || null };
}
