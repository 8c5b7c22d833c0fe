/** With its cache, a browser has equal reads wait for each other. */
export const callOptions: RequestInit = { cache: 'no-store' };

/**
 * Where a line breaks off that was used before, a browser sends a call again by itself, whatever the site has done by then.
 * By this name the site knows it for the same.
 */
export const callHeaders = () => ({ 'X-Request-Id': Math.random().toString(36).slice(2) });
