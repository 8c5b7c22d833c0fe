import { z } from 'zod';
import type { Site } from '../site';

const ReadInput = z.object({ ids: z.array(z.string()).optional() });

export function reminderRoutes({ on, reminders }: Site) {
  on('GET /work/reminders', {}, ({ me }) => reminders.of(me.id));
  on('POST /work/reminders/read', { body: ReadInput }, ({ me, body }) => reminders.read(me.id, body.ids));
}
