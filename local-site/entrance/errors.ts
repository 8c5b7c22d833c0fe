import { Problem } from '../http';
import type { Site } from '../site';

/** Takes error reports as a site hands them on: three lines of JSON, of which the last is the event. */
export function errorRoutes({ on }: Site) {
  on('POST /errors/tunnel', { open: 'always', bytes: true }, ({ body }) => {
    const [header, item, event] = String(body).split('\n').map(readJson);
    if (!header?.event_id || item?.type !== 'event' || event?.event_id !== header.event_id)
      throw new Problem(400, 'VALIDATION_FAILED', 'Not an envelope with one event');
  });
}

function readJson(line: string): Record<string, unknown> | null {
  try {
    return JSON.parse(line);
  } catch {
    return null;
  }
}
