import { randomUUID } from 'node:crypto';
import type { PendingItemDto } from '@/contracts/cards';
import {
  AddCommunicationInput,
  CreateTaskRequestInput,
  RequestActionInput,
  type TaskRequestDto,
  type TaskRequestStatusEnum,
} from '@/contracts/tasks';
import { Talks } from '../chats/talks';
import type { Person } from '../enterprise';
import { alreadyOver, forbidden, notFound, refuseStale } from '../http';
import { now } from '../moments';
import { Pending } from '../pending/pending';
import type { Site } from '../site';
import { sampleRequests } from './samples';
import { communication } from './task-rules';
import { Tasks } from './tasks';

type RequestAction = RequestActionInput['action'];
type Side = 'assignee' | 'initiator';

type Move = {
  by: Side;
  from: TaskRequestStatusEnum[];
  to: TaskRequestStatusEnum;
  /** What the other side is told. */
  receipt: string;
};

/** In which state an action finds a request, who takes it, and what it leaves. */
const MOVES: Record<RequestAction, Move> = {
  accept: { by: 'assignee', from: ['pending_assignee'], to: 'accepted', receipt: 'task_request_accepted' },
  reject: { by: 'assignee', from: ['pending_assignee'], to: 'rejected', receipt: 'task_request_rejected' },
  feedback: {
    by: 'assignee',
    from: ['pending_assignee'],
    to: 'feedback_pending_initiator',
    receipt: 'task_request_feedback',
  },
  resend: {
    by: 'initiator',
    from: ['feedback_pending_initiator'],
    to: 'pending_assignee',
    receipt: 'task_request_received',
  },
  withdraw: {
    by: 'initiator',
    from: ['pending_assignee', 'feedback_pending_initiator'],
    to: 'withdrawn',
    receipt: 'task_request_withdrawn',
  },
};
const OVER: string[] = ['accepted', 'rejected', 'withdrawn'];

type TaskRequest = Omit<TaskRequestDto, 'status'> & { status: TaskRequestStatusEnum };

type NewRequest = Pick<TaskRequest, 'title' | 'priority' | 'plannedStartAt' | 'plannedEndAt' | 'requiresAcceptance'> &
  Partial<TaskRequest>;

/** What people ask each other to take on. */
export class TaskRequests {
  private readonly requests = new Map<string, TaskRequest>();

  constructor(private readonly site: Site) {
    const { on, enterprise } = site;
    on('GET /tasks/requests', {}, ({ me }) => this.of(me));
    on('GET /tasks/requests/:id', {}, ({ me, params }) => this.get(me, params.id!));
    on('POST /tasks/requests', { body: CreateTaskRequestInput }, ({ me, body }) => {
      const { assigneeId, actionId: _, ...given } = body;
      const assignee = enterprise.personOf(assigneeId);
      const request = this.send(me, assignee, given);
      const { id: objectId, title, plannedEndAt: at } = request;
      site.of(Talks).showObject(me, assignee, { objectType: 'task_request', objectId, title, at });
      return request;
    });
    on('POST /tasks/requests/:id/actions', { body: RequestActionInput }, ({ me, params, body }) =>
      this.act(me, params.id!, body),
    );
    on('POST /tasks/requests/:id/communications', { body: AddCommunicationInput }, ({ me, params, body }) => {
      const request = this.get(me, params.id!);
      if (OVER.includes(request.status)) throw alreadyOver();
      this.put({ ...request, communications: [...request.communications, communication(me, body.body)] });
    });
    site.of(Pending).from((me) => this.waitingFor(me));
    sampleRequests(this, enterprise);
  }

  of({ id }: Person): TaskRequest[] {
    return [...this.requests.values()].filter((one) => one.assigneeId === id || one.initiatorId === id);
  }

  /** Those that still wait for one of the two. */
  openOf(person: Person): TaskRequest[] {
    return this.of(person).filter(({ status }) => !OVER.includes(status));
  }

  get(person: Person, id: string): TaskRequest {
    const request = this.of(person).find((one) => one.id === id);
    if (!request) throw notFound();
    return request;
  }

  /** Asks somebody to take a task on. */
  send(initiator: Person, assignee: Person, { description, completionCriteria, ...given }: NewRequest): TaskRequest {
    const request: TaskRequest = {
      id: randomUUID(),
      status: 'pending_assignee',
      revision: 1,
      taskId: null,
      communications: [],
      createdAt: now(),
      ...given,
      description: description || null,
      completionCriteria: completionCriteria || null,
      initiatorId: initiator.id,
      initiatorName: initiator.name,
      assigneeId: assignee.id,
      assigneeName: assignee.name,
    };
    this.put(request);
    return request;
  }

  act(person: Person, id: string, { action, expectedRevision, reason }: RequestActionInput): TaskRequest {
    const request = this.get(person, id);
    const { by, from, to, receipt } = MOVES[action];
    if (OVER.includes(request.status)) throw alreadyOver();
    if (request[`${by}Id`] !== person.id) throw forbidden();
    refuseStale(expectedRevision, request);
    if (!from.includes(request.status)) throw forbidden();
    const communications = reason ? [...request.communications, communication(person, reason)] : request.communications;
    const taskId = action === 'accept' ? this.taskOf(request) : request.taskId;
    const answered = { ...request, status: to, communications, taskId, revision: request.revision + 1 };
    this.put(answered);
    const { title, initiatorId, initiatorName, assigneeId, assigneeName } = answered;
    this.site.of(Talks).report(by === 'assignee' ? initiatorId : assigneeId, {
      templateKey: receipt,
      params: { title, initiatorName, assigneeName, reason },
      objectType: 'task_request',
      objectId: id,
    });
    return answered;
  }

  /** Makes the task that was asked for. */
  private taskOf(request: TaskRequest): string {
    const { title, description, completionCriteria, priority, requiresAcceptance, communications } = request;
    const { enterprise } = this.site;
    const task = this.site
      .of(Tasks)
      .create(enterprise.personOf(request.initiatorId), enterprise.personOf(request.assigneeId), {
        title,
        description: description ?? '',
        completionCriteria: completionCriteria ?? '',
        priority,
        requiresAcceptance,
        communications,
        plannedStartAt: request.plannedStartAt ?? now(),
        plannedEndAt: request.plannedEndAt ?? now(),
      });
    return task.id;
  }

  private put(request: TaskRequest) {
    this.requests.set(request.id, request);
    const { id, initiatorId, assigneeId } = request;
    this.site.send({ type: 'work.object.updated', objectType: 'task_request', objectId: id }, [
      initiatorId,
      assigneeId,
    ]);
  }

  /** The chat of the two, if the request shows there as well. */
  private chatOf({ id, initiatorId, assigneeId }: TaskRequest): string | null {
    const chats = this.site.of(Talks).of(initiatorId);
    const chat = chats.find(({ type, seats }) => type === 'direct' && seats.has(assigneeId));
    return chat?.messages.some(({ content }) => content.objectId === id) ? chat.id : null;
  }

  private waitingFor({ id: me }: Person): PendingItemDto[] {
    return [...this.requests.values()].flatMap((request) => {
      const { id, status, title, initiatorName, assigneeName, communications, createdAt } = request;
      const isNew = status === 'pending_assignee' && request.assigneeId === me;
      const isBack = status === 'feedback_pending_initiator' && request.initiatorId === me;
      if (!isNew && !isBack) return [];
      return {
        id: `task_request:${id}`,
        objectType: 'task_request',
        objectId: id,
        templateKey: isNew ? 'task_request_pending' : 'task_request_feedback',
        params: isNew ? { initiatorName, title } : { assigneeName, title, reason: communications.at(-1)?.body ?? '' },
        conversationId: this.chatOf(request),
        messageId: null,
        createdAt,
      };
    });
  }
}
