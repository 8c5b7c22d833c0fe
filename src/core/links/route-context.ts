type RouteContext = {
  path: string;
  conversationId: string | null;
  /** The collaboration space whose conversation it is. */
  projectId: string | null;
};

let context: RouteContext = { path: '/', conversationId: null, projectId: null };

/** What is on screen, for those who would tell of it. In the background it stays what it was. */
export const getRouteContext = (): RouteContext => context;

export function setRouteContext(next: RouteContext): void {
  context = next;
}

type Params = Record<string, string | string[] | undefined>;

/** The conversation that a route shows: its own, or the one inside a collaboration space. */
export function routeContextOf(segments: string[], { id, c }: Params): Omit<RouteContext, 'path'> {
  const route = segments.slice(-2).join('/');
  const first = (param: Params[string]) => (Array.isArray(param) ? param[0] : param) || null;
  if (route === 'project/[id]') return { conversationId: first(c), projectId: first(id) };
  return { conversationId: route === 'chat/[id]' ? first(id) : null, projectId: null };
}
