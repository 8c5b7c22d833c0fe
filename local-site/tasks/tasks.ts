import { randomUUID } from 'node:crypto';
import type { PendingItemDto } from '@/contracts/cards';
import { LinkTaskInput } from '@/contracts/conversations';
import { AddCommunicationInput, AddTaskFileInput, CreateSelfTaskInput, TaskActionInput } from '@/contracts/tasks';
import { Talks } from '../chats/talks';
import type { Person } from '../enterprise';
import { alreadyOver, forbidden, notFound, refuseStale } from '../http';
import { now } from '../moments';
import { Pending } from '../pending/pending';
import type { Site } from '../site';
import { sampleTasks } from './samples';
import {
  acted,
  allowedActions,
  communication,
  type Deed,
  isAcceptedBy,
  isOver,
  logged,
  receiptOf,
  seenBy,
  type Task,
} from './task-rules';

/** Whoever else has to do with tasks, as the members of a space have with all that are done there. */
type Watcher = {
  concerns: (task: Task) => string[];
  onChange: (task: Task) => void;
};

const keyOf = (person: Person, task: Task): string => `${person.id} ${task.id}`;

const byEnd = (a: Task, b: Task): number => a.plannedEndAt.localeCompare(b.plannedEndAt);

type NewTask = Pick<Task, 'title' | 'priority' | 'plannedStartAt' | 'plannedEndAt'> & Partial<Task>;

/** Everybody's tasks. */
export class Tasks {
  private readonly tasks = new Map<string, Task>();
  /** Who has deleted which task: the others keep it. */
  private readonly putAway = new Set<string>();
  private readonly watchers: Watcher[] = [];

  constructor(private readonly site: Site) {
    const { on } = site;
    on('GET /tasks', {}, ({ me, query }) => {
      const [relation, status, keyword] = ['relation', 'status', 'keyword'].map((name) => query.get(name) ?? '');
      return this.of(me).filter(
        (task) =>
          (!relation || relation === 'all' || task.relation === relation) &&
          (!status || task.status === status) &&
          task.title.toLowerCase().includes(keyword!.toLowerCase()),
      );
    });
    on('GET /tasks/:id', {}, ({ me, params }) => seenBy(me, this.get(me, params.id!)));
    on('POST /tasks', { body: CreateSelfTaskInput }, ({ me, body }) => {
      const { actionId: _, ...task } = body;
      return seenBy(me, this.create(me, me, task));
    });
    on('POST /tasks/:id/actions', { body: TaskActionInput }, ({ me, params, body }) =>
      seenBy(me, this.act(me, params.id!, body)),
    );
    on('POST /tasks/:id/files', { body: AddTaskFileInput }, ({ me, params, body }) => {
      const task = this.open(me, params.id!, body);
      const { kind, fileRecordId, name } = body;
      const file = { id: randomUUID(), fileRecordId, name, addedByName: me.name, createdAt: now() };
      const [list, what] =
        kind === 'material' ? (['materials', '任务资料'] as const) : (['deliverables', '交付物'] as const);
      this.change(logged({ ...task, [list]: [...task[list], file] }, me, 'add_file', `添加了${what}「${name}」`));
    });
    on('POST /tasks/:id/communications', { body: AddCommunicationInput }, ({ me, params, body }) => {
      const task = this.get(me, params.id!);
      if (isOver(task)) throw alreadyOver();
      this.put({ ...task, communications: [...task.communications, communication(me, body.body)] });
    });
    on('DELETE /tasks/:id', {}, ({ me, params }) => {
      const task = this.get(me, params.id!);
      if (!isOver(task)) throw forbidden();
      this.putAway.add(keyOf(me, task));
      this.tell(task);
    });
    on('POST /conversations/:id/link-task', { body: LinkTaskInput }, ({ me, params, body }) => {
      const talk = site.of(Talks).get(params.id!, me.id);
      const task = body.taskId ? this.get(me, body.taskId) : null;
      talk.linkedTask = task && { id: task.id, title: task.title };
      site.of(Talks).touch(talk);
    });
    site.of(Pending).from((me) => this.waitingFor(me));
    sampleTasks(this, site.enterprise);
  }

  /** All that a person has to do with, as that person sees it: first what is late, then what has changed last. */
  of(person: Person) {
    return [...this.tasks.values()]
      .filter((task) => this.isLeftTo(person, task))
      .map((task) => seenBy(person, task))
      .filter(({ relation }) => relation !== 'none')
      .sort(
        (a, b) =>
          Number(b.overdue) - Number(a.overdue) || (a.overdue ? byEnd(a, b) : b.updatedAt.localeCompare(a.updatedAt)),
      );
  }

  /** Unless the person has deleted it, which takes nothing out of a space; who looks needn't be part of it. */
  find(id: string, person: Person): Task | undefined {
    const task = this.tasks.get(id);
    return task && (task.projectId || this.isLeftTo(person, task)) ? task : undefined;
  }

  /** A space has another name from now on. */
  renameSpace(projectId: string, projectName: string) {
    for (const { id } of this.inSpace(projectId)) this.note(id, { projectName });
  }

  /**
   * Has the owner of a space see to what the manager gave out for the one before, and to all that somebody leaves behind.
   * What the one before has given out by hand stays theirs, and the owner may decide in their place.
   */
  handOver(projectId: string, from: string, { id, name }: Person, isLeaving: boolean) {
    for (const task of this.inSpace(projectId).filter((one) => !isOver(one))) {
      const isGivenOut = task.initiatorId === from;
      const isByStaff = task.assigneeId === from && task.executorDigitalEmployeeId;
      const isDeputy = task.deputyId === from;
      const passed = {
        ...(isGivenOut && { initiatorId: id, initiatorName: name }),
        ...(isByStaff && { assigneeId: id, assigneeName: name, executionConversationId: null }),
      };
      if (isGivenOut || isByStaff || isDeputy)
        this.note(task.id, task.createdByManager || isLeaving ? passed : { deputyId: id });
    }
  }

  /** What digital staff does with a task that it was given. */
  carryOut(id: string, worker: Pick<Person, 'name'>, deed: Deed, more: Partial<Task> = {}) {
    this.change(acted({ ...this.tasks.get(id)!, ...more }, deed, worker));
  }

  /** What nobody has to have seen before they change the task. */
  note(id: string, fact: Partial<Task>) {
    this.put({ ...this.tasks.get(id)!, ...fact });
  }

  watch(watcher: Watcher) {
    this.watchers.push(watcher);
  }

  /** All of a space, in the order in which they were made. */
  inSpace(projectId: string): Task[] {
    return [...this.tasks.values()].filter((task) => task.projectId === projectId);
  }

  /** Whether the person hasn't deleted it. */
  isLeftTo(person: Person, task: Task): boolean {
    return !this.putAway.has(keyOf(person, task));
  }

  get(person: Person, id: string): Task {
    const task = this.find(id, person);
    if (!task) throw notFound('任务不存在');
    if (!this.concernedBy(task).includes(person.id)) throw forbidden();
    return task;
  }

  create(initiator: Person, assignee: Person, { description, completionCriteria, ...given }: NewTask): Task {
    const task: Task = {
      id: randomUUID(),
      status: 'in_progress',
      revision: 1,
      requiresAcceptance: false,
      progressPercent: 0,
      blockedReason: null,
      sourceConversationId: null,
      completedAt: null,
      cancelledAt: null,
      cancelReason: null,
      createdAt: now(),
      updatedAt: now(),
      materials: [],
      deliverables: [],
      progressRecords: [],
      communications: [],
      operationLogs: [],
      ...given,
      description: description || null,
      completionCriteria: completionCriteria || null,
      initiatorId: initiator.id,
      initiatorName: initiator.name,
      assigneeId: assignee.id,
      assigneeName: assignee.name,
    };
    const created = logged(task, initiator, 'create', '创建了任务');
    this.put(created);
    return created;
  }

  act(person: Person, id: string, input: TaskActionInput): Task {
    const task = this.open(person, id, input);
    if (!allowedActions(task, person.id).includes(input.action)) throw forbidden();
    const changed = this.change(acted(task, input, person));
    const templateKey = receiptOf(input.action, changed);
    const other = task.assigneeId === person.id ? task.initiatorId : task.assigneeId;
    if (templateKey && other !== person.id) {
      const params = { title: changed.title, actorName: person.name, reason: input.reason };
      this.site.of(Talks).report(other, { templateKey, params, objectType: 'task', objectId: id });
    }
    return changed;
  }

  /** A task that can still be written to, as the person saw it. */
  private open(person: Person, id: string, { expectedRevision }: { expectedRevision: number }): Task {
    const task = this.get(person, id);
    if (isOver(task)) throw alreadyOver();
    refuseStale(expectedRevision, task);
    return task;
  }

  private change(task: Task): Task {
    const changed = { ...task, revision: task.revision + 1, updatedAt: now() };
    if (this.tasks.get(task.id)?.title !== task.title) this.site.of(Talks).rename(task.id, task.title);
    this.put(changed);
    return changed;
  }

  private put(task: Task) {
    this.tasks.set(task.id, task);
    this.tell(task);
  }

  private tell(task: Task) {
    this.site.send({ type: 'work.object.updated', objectType: 'task', objectId: task.id }, this.concernedBy(task));
    for (const { onChange } of this.watchers) onChange(task);
  }

  private concernedBy(task: Task): string[] {
    return [task.initiatorId, task.assigneeId, ...this.watchers.flatMap(({ concerns }) => concerns(task))];
  }

  private waitingFor(me: Person): PendingItemDto[] {
    return this.of(me)
      .filter((task) => task.status === 'pending_acceptance' && isAcceptedBy(task, me.id))
      .map(({ id, title, assigneeName, updatedAt }) => ({
        id: `task:${id}`,
        objectType: 'task',
        objectId: id,
        templateKey: 'task_pending_acceptance',
        params: { title, assigneeName },
        conversationId: null,
        messageId: null,
        createdAt: updatedAt,
      }));
  }
}
