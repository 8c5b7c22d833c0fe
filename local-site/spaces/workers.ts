import { randomUUID } from 'node:crypto';
import type { AttachmentRef } from '@/contracts/conversations';
import { type Talk, Talks } from '../chats/talks';
import { Library } from '../files/library';
import { now } from '../moments';
import type { Run, Work } from '../runs/run';
import { Runs } from '../runs/runs';
import type { Site } from '../site';
import type { Task } from '../tasks/task-rules';
import { Tasks } from '../tasks/tasks';
import { answering } from '../words/language';
import { resultOf } from './results';
import { type Space, WORKERS } from './space';

type Worker = (typeof WORKERS)[0];

/** Has digital staff carry out what it was given, as long as the space is active and nobody does it by hand. */
export class Workers {
  /** Between two reports on how far somebody is. */
  paceMs = 7000;
  /** task id → what is being done for it */
  private readonly runs = new Map<string, Run>();

  constructor(private readonly site: Site) {}

  /** Begins with a task, also with one that was returned, or leaves it. */
  seeTo(space: Space, task: Task) {
    const worker = WORKERS.find(({ id }) => id === task.executorDigitalEmployeeId);
    const run = this.runs.get(task.id);
    const isWanted = task.status === 'in_progress' && space.status === 'active';
    if (worker && isWanted && !run) this.begin(space, task, worker);
    if (isWanted || !run) return;
    this.runs.delete(task.id);
    run.cancel();
  }

  private begin(space: Space, task: Task, worker: Worker) {
    const { id, assigneeName } = task;
    const tasks = this.site.of(Tasks);
    const talk = this.talkFor(space, task);
    const run = this.site.of(Runs).begin({
      talk,
      sender: { senderType: 'digital_employee', senderId: worker.id, senderName: worker.name },
      card: { digitalEmployeeName: worker.name },
      work: this.workOn(space, id, worker),
      quiet: true,
      onChange: () => {
        if (run.card.status !== 'cancelled' || this.runs.get(id) !== run) return;
        this.runs.delete(id);
        const reason = answering(task.title)('数字员工的执行已停止。', 'The digital staff was stopped.');
        tasks.carryOut(id, { name: assigneeName }, { action: 'block', reason });
      },
    });
    this.runs.set(id, run);
    tasks.note(id, { executionConversationId: talk.id });
    void run.done.then(({ attachments }) => {
      if (this.runs.get(id) !== run) return;
      this.runs.delete(id);
      this.handIn(space, id, worker, attachments as AttachmentRef[]);
    });
  }

  /** Where whoever answers for a task can follow it. */
  private talkFor({ name }: Space, { id: taskId, assigneeId, title, executionConversationId }: Task): Talk {
    const talks = this.site.of(Talks);
    const known = talks.of(assigneeId).find(({ id }) => id === executionConversationId);
    if (known) return known;
    const opened = talks.open({ type: 'work', title, linkedTask: { id: taskId, title } }, [assigneeId]);
    const text = `协同空间「${name}」的任务「${title}」由数字员工执行；执行过程在这里。`;
    talks.append(opened, { senderType: 'system', senderId: null, kind: 'system_note', content: { text } });
    return opened;
  }

  private workOn(space: Space, id: string, { name }: Worker): Work {
    const tasks = this.site.of(Tasks);
    return async ({ step, pause }) => {
      const tell = answering(this.taskIn(space, id).title);
      const reports = tell(
        ['看过了任务、计划和成员', '正在写结果'],
        ['Read the task, the plan and who takes part', 'Writing the result'],
      );
      for (const [index, report] of reports.entries()) {
        await pause(this.paceMs);
        await step('note', report);
        const progressPercent = 30 + 40 * index;
        tasks.carryOut(id, { name }, { action: 'update_progress', progressPercent, progressNote: report });
      }
      await pause(this.paceMs);
      const task = this.taskIn(space, id);
      const people = [...space.roles.keys()].map((one) => this.site.enterprise.personOf(one));
      const given = { space, task, tasks: tasks.inSpace(space.id), people, tell };
      const { said, document, ...sources } = resultOf(name, given);
      const version = task.deliverables.length + 1;
      const fileName = `${task.title.replace(/[\\/:*?"<>|]/g, ' ')}${version > 1 ? ` v${version}` : ''}.md`;
      const data = Buffer.from(document);
      const file = { ownerId: task.assigneeId, name: fileName, data, source: 'conversation_generated' } as const;
      const { id: fileRecordId, size } = this.site.of(Library).add(file);
      await step('file_generated', fileName);
      return { text: said, ...sources, attachments: [{ fileRecordId, name: fileName, size }] };
    };
  }

  /** A task as it is now. */
  private taskIn(space: Space, id: string): Task {
    const tasks = this.site.of(Tasks).inSpace(space.id);
    return tasks.find((one) => one.id === id)!;
  }

  /** A person looks at what was made before the task is over. */
  private handIn(space: Space, id: string, { name }: Worker, files: AttachmentRef[]) {
    const task = this.taskIn(space, id);
    const made = files.map((file) => ({ ...file, id: randomUUID(), addedByName: name, createdAt: now() }));
    const more = { requiresAcceptance: true, deliverables: [...task.deliverables, ...made] };
    this.site.of(Tasks).carryOut(id, { name }, { action: 'submit_completion' }, more);
    this.site.of(Talks).report(task.assigneeId, {
      templateKey: 'project_task_executed',
      params: { executorName: name, projectName: space.name, title: task.title },
      objectType: 'task',
      objectId: id,
    });
  }
}
