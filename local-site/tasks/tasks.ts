import type { PendingItemDto } from '@/contracts/cards';
import { LinkTaskInput } from '@/contracts/conversations';
import type { TaskDto } from '@/contracts/tasks';
import { Talks } from '../chats/talks';
import { sampleId } from '../company';
import { notFound } from '../http';
import { minutesAgo } from '../moments';
import { Pending } from '../pending/pending';
import type { Site } from '../site';
import { sampleTasks } from './samples';

const relationTo = (id: string, { assigneeId, initiatorId }: TaskDto): TaskDto['relation'] =>
  assigneeId === id ? 'assigned_to_me' : initiatorId === id ? 'created_by_me' : 'none';

export class Tasks {
  readonly all: TaskDto[];

  constructor(site: Site) {
    const { on, enterprise } = site;
    const talks = site.of(Talks);
    this.all = sampleTasks(enterprise);

    on('GET /tasks', {}, ({ me }) =>
      this.all
        .map((task) => ({ ...task, relation: relationTo(me.id, task) }))
        .filter(({ relation }) => relation !== 'none'),
    );
    on('POST /conversations/:id/link-task', { body: LinkTaskInput }, ({ me, params, body }) => {
      const talk = talks.get(params.id!, me.id);
      const task = this.all.find(({ id }) => id === body.taskId);
      if (body.taskId && !task) throw notFound('任务不存在');
      talk.linkedTask = task ? { id: task.id, title: task.title } : null;
      talks.touch(talk);
    });

    const request: PendingItemDto = {
      id: sampleId('pending', '确认发布会演示流程'),
      objectType: 'task_request',
      objectId: sampleId('task_request', '确认发布会演示流程'),
      templateKey: 'task_request_pending',
      params: { initiatorName: '韦嘉敏', title: '确认发布会演示流程' },
      conversationId: sampleId('conversation', 'lin wei'),
      messageId: null,
      createdAt: minutesAgo(6 * 60),
    };
    site.of(Pending).from((me) => (me === enterprise.named('lin') ? [request] : []));
  }
}
