import type { TaskDto } from '@/contracts/tasks';
import type { Site } from '../site';

export function taskRoutes({ on, enterprise }: Site) {
  const relationTo = (id: string, { assigneeId, initiatorId }: TaskDto): TaskDto['relation'] =>
    assigneeId === id ? 'assigned_to_me' : initiatorId === id ? 'created_by_me' : 'none';

  on('GET /tasks', {}, ({ me }) =>
    enterprise.tasks
      .map((task) => ({ ...task, relation: relationTo(me.id, task) }))
      .filter(({ relation }) => relation !== 'none'),
  );
}
