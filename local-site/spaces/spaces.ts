import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import type { PendingItemDto } from '@/contracts/cards';
import {
  CreateProjectTaskInput,
  type PlanTaskResolved,
  type ProjectDetail,
  ProjectFormInput,
  ProjectManagerSettingsInput,
  type ProjectMemberDto,
  ProjectRole,
  ProjectStatus,
} from '@/contracts/spaces';
import { Talks } from '../chats/talks';
import type { Person } from '../enterprise';
import { alreadyOver, forbidden, notFound, Problem } from '../http';
import { now, workday } from '../moments';
import { Pending } from '../pending/pending';
import type { Site } from '../site';
import type { Task } from '../tasks/task-rules';
import { Tasks } from '../tasks/tasks';
import { Manager } from './manager';
import { sampleSpaces } from './samples';
import {
  cardOf,
  detailOf,
  endOfPlan,
  isAdmin,
  isFinished,
  isHeard,
  isLed,
  MANAGER,
  mayManage,
  newManager,
  openQuestionsTo,
  passOn,
  rowOf,
  type Space,
  type Stage,
  seriesOf,
  stageOf,
  WORKERS,
} from './space';
import { Workers } from './workers';

type NewSpace = Pick<Space, 'name'> &
  Partial<Pick<Space, 'id' | 'description' | 'brief' | 'status' | 'plannedEndAt' | 'coverSeed' | 'updatedAt'>>;

type SpaceTask = Parameters<Tasks['create']>[2];

/** The spaces in which people and a project manager AI work together. */
export class Spaces {
  readonly manager: Manager;
  readonly workers: Workers;
  private readonly spaces = new Map<string, Space>();
  private readonly tasks: Tasks;

  constructor(private readonly site: Site) {
    const { on, enterprise } = site;
    this.tasks = site.of(Tasks);
    this.manager = new Manager(site, {
      tell: (space) => this.tell(space),
      add: (...task) => this.add(...task),
      finish: (space, stage) => this.finishStage(space, stage),
    });
    this.workers = new Workers(site);
    this.tasks.watch({
      concerns: ({ projectId }) => [...(this.spaces.get(projectId ?? '')?.roles.keys() ?? [])],
      onChange: (task) => this.followUp(task),
    });
    site.of(Talks).onWritten((talk, writer, { text = '', mentions }) => {
      const space = talk.projectId && this.spaces.get(talk.projectId);
      const isForOthers = mentions?.some(({ type }) => type === 'member');
      if (!space || isForOthers || !isHeard(space)) return;
      void this.manager.answer(space, writer, text);
    });
    site.of(Pending).from((me) => this.questionsFor(me));

    on('GET /projects', {}, ({ me, query }) =>
      [...this.spaces.values()]
        .filter(({ status, roles }) => status === query.get('status') && roles.has(me.id))
        .sort((a, b) => b.updatedAt.localeCompare(a.updatedAt))
        .map((space) => cardOf(space, this.tasks.inSpace(space.id), me, enterprise.personOf(space.ownerId))),
    );
    on('POST /projects', { body: ProjectFormInput }, ({ me, body }) => {
      const { ownerEmployeeId, memberIds = [], managerEnabled = true, plannedEndAt, ...given } = body;
      const owner = enterprise.personOf(ownerEmployeeId ?? me.id);
      const space = this.open({ ...given, plannedEndAt: plannedEndAt ? endOfPlan(plannedEndAt) : null }, owner, [
        me.id,
        ...memberIds,
      ]);
      space.roles.set(me.id, 'admin');
      space.manager = newManager(managerEnabled);
      this.tell(space);
      if (managerEnabled) void this.manager.greet(space, owner);
      return this.seenBy(space, me);
    });

    on('GET /projects/:id', {}, ({ me, params }) => this.seenBy(this.get(params.id!, me), me));
    on('POST /projects/:id', { body: ProjectFormInput }, ({ me, params, body }) => {
      const space = this.get(params.id!, me, isAdmin);
      const { name, description = null, plannedEndAt, ownerEmployeeId = space.ownerId } = body;
      const before = space.ownerId;
      if (!space.roles.has(ownerEmployeeId)) throw new Problem(409, 'CONFLICT', '负责人需要是空间成员');
      Object.assign(space, {
        name,
        description,
        plannedEndAt: plannedEndAt ? endOfPlan(plannedEndAt) : null,
        ownerId: ownerEmployeeId,
      });
      space.roles.set(ownerEmployeeId, 'admin');
      if (ownerEmployeeId !== before) this.leaveToOwner(space, before);
      Object.assign(space.talk, { title: name, ownerId: ownerEmployeeId });
      this.tasks.renameSpace(space.id, name);
      this.tell(space);
      return this.seenBy(space, me);
    });
    on('POST /projects/:id/status', { body: z.object({ status: ProjectStatus }) }, ({ me, params, body }) => {
      const space = this.get(params.id!, me, isAdmin);
      space.status = body.status;
      this.tell(space);
      this.goOn(space);
    });
    on('POST /projects/:id/manager', { body: ProjectManagerSettingsInput }, ({ me, params, body }) => {
      const space = this.get(params.id!, me, mayManage);
      const isNew = body.enabled && !space.manager.lastTurnAt;
      Object.assign(space.manager, body);
      this.tell(space);
      if (isNew) void this.manager.greet(space, enterprise.personOf(space.ownerId));
      this.goOn(space);
    });
    on('POST /projects/:id/manager/wake', {}, ({ me, params }) => this.manager.wake(this.active(params.id!, me)));

    this.memberRoutes();
    this.planRoutes();
    this.taskRoutes();
    on('GET /projects/:id/questions', {}, ({ me, params }) => this.get(params.id!, me).questions);
    on('GET /projects/:id/digital-workers', {}, () => WORKERS);
    on('GET /projects/:id/conversation', {}, ({ me, params }) =>
      site.of(Talks).entryFor(this.get(params.id!, me).talk, me.id),
    );
    sampleSpaces(this, site.of(Talks), this.tasks, enterprise);
  }

  wake() {
    for (const space of this.spaces.values()) {
      space.manager.busy = false;
      this.goOn(space);
    }
  }

  open(given: NewSpace, owner: Person, memberIds: string[]): Space {
    const id = given.id ?? randomUUID();
    const members = [...new Set([owner.id, ...memberIds])];
    const { name: title } = given;
    const space: Space = {
      description: null,
      brief: null,
      status: 'active',
      plannedEndAt: null,
      coverSeed: this.spaces.size,
      createdAt: now(),
      updatedAt: now(),
      ...given,
      id,
      ownerId: owner.id,
      roles: new Map(members.map((member) => [member, member === owner.id ? 'admin' : 'member'])),
      talk: this.site.of(Talks).open({ type: 'project', title, projectId: id, ownerId: owner.id }, members),
      manager: newManager(true),
      plans: [],
      stages: [],
      questions: [],
    };
    this.spaces.set(id, space);
    return space;
  }

  /** Puts a plan into effect; gives how many tasks that made at once. */
  adopt(space: Space, draftId: string, me: Person): number {
    const plan = space.plans.find(({ id }) => id === draftId);
    if (plan?.status !== 'draft') throw alreadyOver('这份计划已经处理过了');
    Object.assign(plan, { status: 'adopted', adoptedAt: now(), adoptedByName: me.name });
    const kept = space.stages.filter(({ status }) => status !== 'pending');
    const added = plan.stages.map(
      ({ tasks, ...stage }, index): Stage => ({
        ...stage,
        id: randomUUID(),
        position: kept.length + index,
        status: 'pending',
        startedAt: null,
        completedAt: null,
        planned: tasks,
        series: [],
      }),
    );
    space.stages = [...kept, ...added];
    return space.stages.some(({ status }) => status === 'active') ? 0 : this.beginNextStage(space);
  }

  /** Makes the tasks of the first stage that waits. */
  private beginNextStage(space: Space): number {
    const next = space.stages.find(({ status }) => status === 'pending');
    if (!next) return 0;
    const planned = next.planned;
    Object.assign(next, { status: 'active', startedAt: now(), planned: [] });
    next.series = planned.filter(({ repeat }) => repeat).map(seriesOf);
    const single = planned.filter(({ repeat }) => !repeat);
    for (const task of single) this.assign(space, next, task);
    return single.length;
  }

  private assign(space: Space, stage: Stage, task: PlanTaskResolved) {
    const { enterprise } = this.site;
    const made = this.tasks.create(enterprise.personOf(space.ownerId), enterprise.personOf(task.ownerEmployeeId), {
      title: task.title,
      description: task.spec,
      completionCriteria: task.acceptance,
      priority: task.priority,
      plannedStartAt: now(),
      plannedEndAt: workday(task.dueInDays),
      requiresAcceptance: task.humanReview,
      executorName: task.executorName,
      executorDigitalEmployeeId: task.executorDigitalEmployeeId,
      createdByManager: true,
      projectId: space.id,
      projectName: space.name,
      stageId: stage.id,
    });
    // The owner has just let the stage begin.
    if (task.ownerEmployeeId !== space.ownerId) this.tellAssignee(made, MANAGER.senderName);
  }

  /** Gives a task to a member, in the name of another one. */
  private add(space: Space, me: Person, assigneeId: string, task: SpaceTask): Task {
    if (!space.roles.has(assigneeId)) throw new Problem(409, 'CONFLICT', '负责人需要是空间成员');
    const made = this.tasks.create(me, this.site.enterprise.personOf(assigneeId), {
      ...task,
      projectId: space.id,
      projectName: space.name,
    });
    if (assigneeId !== me.id) this.tellAssignee(made, me.name);
    return made;
  }

  private tellAssignee({ id: objectId, title, projectName, assigneeId }: Task, managerName: string) {
    const params = { title, projectName, managerName };
    const receipt = { templateKey: 'project_task_assigned', params, objectType: 'task', objectId } as const;
    this.site.of(Talks).report(assigneeId, receipt);
  }

  private finishStage(space: Space, stage: Stage) {
    Object.assign(stage, { status: 'done', completedAt: now() });
    for (const series of stage.series) series.status = 'ended';
    for (const question of space.questions)
      if (question.stageId === stage.id) Object.assign(question, { status: 'answered', answeredAt: now() });
    const created = this.beginNextStage(space);
    const next = space.stages.find(({ status }) => status === 'active');
    const text = next
      ? `阶段「${stage.name}」已完成。阶段「${next.name}」开始，创建了 ${created} 项任务。`
      : `阶段「${stage.name}」已完成，计划里的所有阶段都已结束。`;
    const note = { senderType: 'system', senderId: null, kind: 'system_note', content: { text } } as const;
    this.site.of(Talks).append(space.talk, note);
    this.tell(space);
  }

  private followUp(task: Task) {
    const space = this.spaces.get(task.projectId ?? '');
    if (!space) return;
    this.workers.seeTo(space, task);
    this.endStage(space);
  }

  /** Takes up what had to rest, or lets it rest. */
  private goOn(space: Space) {
    for (const task of this.tasks.inSpace(space.id)) this.workers.seeTo(space, task);
    this.endStage(space);
  }

  /** A stage ends with its last task, also without a manager, unless the owner has to confirm that. */
  private endStage(space: Space) {
    const stage = space.stages.find(({ status }) => status === 'active');
    const isPaused = space.manager.enabled && !isLed(space);
    if (!stage || space.status !== 'active' || isPaused) return;
    const isOver = isFinished(stage, this.tasks.inSpace(space.id));
    if (stage.gate === 'none' && isOver) this.finishStage(space, stage);
    if (stage.gate !== 'none' && isLed(space)) this.manager.seeToEnd(space, stage, isOver);
  }

  /** Has the owner see to what another member was to decide and to do. */
  private leaveToOwner(space: Space, from: string) {
    const owner = this.site.enterprise.personOf(space.ownerId);
    passOn(space, from, owner);
    this.tasks.handOver(space.id, from, owner, !space.roles.has(from));
  }

  /** A space as long as the person belongs to it; for everybody else it doesn't exist. */
  private get(id: string, me: Person, may: (space: Space, me: Person) => boolean = () => true): Space {
    const space = this.spaces.get(id);
    if (!space?.roles.has(me.id)) throw notFound('协同空间不存在或你不是成员');
    if (!may(space, me)) throw forbidden();
    return space;
  }

  private active(...asked: Parameters<Spaces['get']>): Space {
    const space = this.get(...asked);
    if (space.status !== 'active') throw alreadyOver('空间不在进行中');
    return space;
  }

  private seenBy(space: Space, me: Person): ProjectDetail {
    return detailOf(space, this.tasks.inSpace(space.id), me, this.site.enterprise.personOf(space.ownerId));
  }

  private tell(space: Space, former: string[] = []) {
    space.updatedAt = now();
    const event = { type: 'work.object.updated', objectType: 'project', objectId: space.id } as const;
    this.site.send(event, [...space.roles.keys(), ...former]);
  }

  private questionsFor(me: Person): PendingItemDto[] {
    return [...this.spaces.values()].flatMap((space) =>
      openQuestionsTo(me, space).map(({ id, question, messageId, createdAt }) => ({
        id: `project_question:${id}`,
        objectType: 'project_question',
        objectId: id,
        templateKey: 'project_question_pending',
        params: { projectId: space.id, projectName: space.name, question, messageId: messageId ?? '' },
        conversationId: space.talk.id,
        messageId,
        createdAt,
      })),
    );
  }

  private memberRoutes() {
    const { on, enterprise } = this.site;
    const talks = this.site.of(Talks);
    on('GET /projects/:id/members', {}, ({ me, params }) =>
      [...this.get(params.id!, me).roles].map(([employeeId, role]): ProjectMemberDto => {
        const { name, department, position } = enterprise.personOf(employeeId);
        return { employeeId, name, departmentName: department, positionName: position, role, lastActiveAt: now() };
      }),
    );
    const Added = z.object({ employeeIds: z.array(z.string()).min(1) });
    on('POST /projects/:id/members', { body: Added }, ({ me, params, body }) => {
      const space = this.active(params.id!, me, isAdmin);
      for (const id of body.employeeIds.filter((one) => !space.roles.has(one))) {
        space.roles.set(enterprise.personOf(id).id, 'member');
        talks.join(space.talk, id);
      }
      this.tell(space);
    });
    const role = z.object({ role: ProjectRole });
    on('POST /projects/:id/members/:employeeId/role', { body: role }, ({ me, params, body }) => {
      const space = this.active(params.id!, me, isAdmin);
      if (params.employeeId === space.ownerId) throw forbidden('负责人始终是管理员');
      if (!space.roles.has(params.employeeId!)) throw notFound('成员不存在');
      space.roles.set(params.employeeId!, body.role);
      this.tell(space);
    });
    on('DELETE /projects/:id/members/:employeeId', {}, ({ me, params }) => {
      const leaving = params.employeeId!;
      const space = this.active(params.id!, me, leaving === me.id ? undefined : isAdmin);
      if (leaving === space.ownerId) throw forbidden('负责人不能退出空间');
      space.roles.delete(leaving);
      this.leaveToOwner(space, leaving);
      talks.leave(space.talk, leaving);
      this.tell(space, [leaving]);
    });
  }

  private planRoutes() {
    const { on } = this.site;
    const plansFor = (id: string, me: Person) => {
      const space = this.get(id, me);
      const canAdopt = space.status === 'active' && mayManage(space, me);
      return space.plans.map((plan) => ({ ...plan, canAdopt: canAdopt && plan.status === 'draft' }));
    };
    on('GET /projects/:id/plans', {}, ({ me, params }) => plansFor(params.id!, me));
    on('GET /projects/:id/plans/:draftId', {}, ({ me, params }) => {
      const plan = plansFor(params.id!, me).find(({ id }) => id === params.draftId);
      if (!plan) throw notFound('计划不存在');
      return plan;
    });
    on('POST /projects/:id/plans/:draftId/adopt', {}, ({ me, params }) => {
      const space = this.active(params.id!, me, mayManage);
      const createdTasks = this.adopt(space, params.draftId!, me);
      this.tell(space);
      return { createdTasks };
    });
    on('GET /projects/:id/stages', {}, ({ me, params }) => {
      const { stages, id } = this.get(params.id!, me);
      return stages.map((stage) => stageOf(stage, this.tasks.inSpace(id)));
    });
    on('POST /projects/:id/stages/:stageId/advance', {}, ({ me, params }) => {
      const space = this.active(params.id!, me, mayManage);
      const stage = space.stages.find(({ id }) => id === params.stageId);
      if (stage?.status !== 'active') throw alreadyOver('这个阶段已经结束');
      if (!isFinished(stage, this.tasks.inSpace(space.id))) throw new Problem(409, 'CONFLICT', '还有任务没有完成');
      this.finishStage(space, stage);
    });
  }

  private taskRoutes() {
    const { on } = this.site;
    on('GET /projects/:id/tasks', {}, ({ me, params }) => {
      const space = this.get(params.id!, me);
      // What somebody has called off and deleted is gone for them; what was done stays.
      const isShown = (task: Task) => task.status !== 'cancelled' || this.tasks.isLeftTo(me, task);
      const items = this.tasks
        .inSpace(space.id)
        .filter(isShown)
        .map((task) => rowOf(task, space, me));
      return { total: items.length, items };
    });
    on('POST /projects/:id/tasks', { body: CreateProjectTaskInput }, ({ me, params, body }) => {
      const space = this.active(params.id!, me);
      const { actionId: _, assigneeId, plannedStartAt = now(), ...task } = body;
      const executorName = WORKERS.find(({ id }) => id === task.executorDigitalEmployeeId)?.name ?? null;
      const { id } = this.add(space, me, assigneeId, { ...task, plannedStartAt, executorName });
      return { id };
    });
  }
}
