import { randomUUID } from 'node:crypto';
import type {
  PlanTaskResolved,
  ProjectCard,
  ProjectDetail,
  ProjectManagerDto,
  ProjectPlanDraftDto,
  ProjectQuestionDto,
  ProjectRole,
  ProjectStageDto,
  ProjectTaskRow,
  ProjectTaskSeriesDto,
} from '@/contracts/spaces';
import type { Talk } from '../chats/talks';
import { sampleId } from '../company';
import type { Person } from '../enterprise';
import { now } from '../moments';
import { isOver, seenBy, type Task } from '../tasks/task-rules';

export type Stage = Omit<ProjectStageDto, 'tasks'> & {
  /** Become tasks when the stage begins. */
  planned: PlanTaskResolved[];
};

/** A space as the site keeps it: without what follows from its tasks, or differs with who looks at it. */
export type Space = Pick<
  ProjectDetail,
  'id' | 'name' | 'description' | 'brief' | 'status' | 'plannedEndAt' | 'coverSeed' | 'createdAt'
> & {
  updatedAt: string;
  ownerId: string;
  roles: Map<string, ProjectRole>;
  talk: Talk;
  manager: ProjectManagerDto;
  plans: Omit<ProjectPlanDraftDto, 'canAdopt'>[];
  stages: Stage[];
  questions: Question[];
};

/** Asks whether a stage is over, or whatever the manager has to know. */
export type Question = ProjectQuestionDto & { stageId?: string };

export const MANAGER = {
  senderType: 'digital_employee',
  senderId: sampleId('worker', '项目经理 AI'),
  senderName: '项目经理 AI',
} as const;

/** Those who can carry out the tasks of a space. */
export const WORKERS = [
  { name: '数据分析专家', description: '整理数据，写出带图表的结论' },
  { name: '文档写作专家', description: '起草方案、手册和新闻稿' },
  { name: '运营专家', description: '准备活动流程，跟进外部伙伴' },
].map((worker) => ({ id: sampleId('worker', worker.name), ...worker }));

/** A space ends with a day in Beijing, wherever the company is. */
const AHEAD_MS = 8 * 3_600_000;
export const endOfPlan = (day: string): string => new Date(Date.parse(`${day}T23:59:59Z`) - AHEAD_MS).toISOString();
export const lastDayOf = (end: string): string => new Date(Date.parse(end) + AHEAD_MS).toISOString().slice(0, 10);

export const isAdmin = (space: Space, me: Person): boolean => space.roles.get(me.id) === 'admin';
export const mayManage = (space: Space, me: Person): boolean => isAdmin(space, me) || space.ownerId === me.id;

/** Whether its manager answers. */
export const isHeard = ({ status, manager }: Space): boolean => status === 'active' && manager.enabled;

/** Whether its manager also goes on by itself. */
export const isLed = (space: Space): boolean => isHeard(space) && space.manager.status === 'active';

export const progressOf = (tasks: Task[]): number => {
  const counted = tasks.filter(({ status }) => status !== 'cancelled');
  const sum = counted.reduce((total, { progressPercent }) => total + progressPercent, 0);
  return Math.round(sum / (counted.length || 1));
};

/** What a person is asked, as long as there is a manager who hears the answer. */
export const openQuestionsTo = ({ id }: Person, space: Space): ProjectQuestionDto[] =>
  isHeard(space) ? space.questions.filter(({ status, askedToId }) => status === 'open' && askedToId === id) : [];

/** What somebody was to do later in a space, or to answer there, falls to another one. */
export function passOn({ plans, stages, questions }: Space, from: string, { id, name }: Person) {
  const passed = (tasks: PlanTaskResolved[]) =>
    tasks.map((task) => (task.ownerEmployeeId === from ? { ...task, ownerEmployeeId: id, ownerName: name } : task));
  for (const plan of plans)
    if (plan.status === 'draft') plan.stages = plan.stages.map((stage) => ({ ...stage, tasks: passed(stage.tasks) }));
  for (const stage of stages) stage.planned = passed(stage.planned);
  for (const question of questions)
    if (question.status === 'open' && question.askedToId === from)
      Object.assign(question, { askedToId: id, askedToName: name });
}

export function cardOf(space: Space, tasks: Task[], me: Person, owner: Person): ProjectCard {
  const { id, name, description, status, coverSeed, updatedAt, roles, manager } = space;
  return {
    id,
    name,
    description,
    status,
    coverSeed,
    updatedAt,
    progressPercent: progressOf(tasks),
    memberCount: roles.size,
    taskCount: tasks.length,
    myRole: roles.get(me.id) ?? 'member',
    ownerName: owner.name,
    managerEnabled: manager.enabled,
    openQuestions: openQuestionsTo(me, space).length,
    apps: [],
  };
}

export function detailOf(space: Space, tasks: Task[], me: Person, owner: Person): ProjectDetail {
  const { id, name, description, brief, status, plannedEndAt, coverSeed, createdAt, ownerId, roles, manager } = space;
  return {
    id,
    name,
    description,
    brief,
    status,
    plannedEndAt,
    coverSeed,
    createdAt,
    manager,
    myRole: roles.get(me.id) ?? 'member',
    ownerEmployeeId: ownerId,
    ownerName: owner.name,
    isOwner: ownerId === me.id,
    conversationId: space.talk.id,
    memberCount: roles.size,
    taskCount: tasks.length,
    progressPercent: progressOf(tasks),
  };
}

export function stageOf({ planned, ...stage }: Stage, tasks: Task[]): ProjectStageDto {
  const made = tasks.filter(({ stageId }) => stageId === stage.id);
  return {
    ...stage,
    tasks: [
      ...made.map(({ id, title, status, assigneeName, executorName, plannedEndAt, requiresAcceptance }) => ({
        id,
        title,
        status,
        ownerName: assigneeName,
        executorName: executorName ?? null,
        plannedEndAt,
        humanReview: requiresAcceptance,
        repeat: null,
      })),
      ...planned.map(({ title, ownerName, executorName, humanReview, repeat }) => {
        const more = { ownerName, executorName, humanReview, repeat };
        return { id: null, title, status: 'planned', plannedEndAt: null, ...more };
      }),
    ],
  };
}

export function rowOf(task: Task, { stages }: Space, me: Person): ProjectTaskRow {
  const seen = seenBy(me, task);
  const {
    executorDigitalEmployeeId = null,
    executorName = null,
    executionConversationId = null,
    stageId = null,
  } = seen;
  return {
    ...task,
    overdue: seen.overdue,
    createdByManager: task.createdByManager ?? false,
    executorDigitalEmployeeId,
    executorName,
    executionConversationId,
    stageId,
    stageName: stages.find(({ id }) => id === stageId)?.name ?? null,
    seriesId: null,
    occursOn: null,
    repeat: null,
  };
}

/** Whether nothing of a stage is left to be done. */
export const isFinished = (stage: Stage, tasks: Task[]): boolean => {
  const made = tasks.filter(({ stageId }) => stageId === stage.id);
  return made.length > 0 && made.every(isOver);
};

export const seriesOf = ({ title, ownerName, executorName, humanReview, repeat }: PlanTaskResolved) => {
  const series = { id: randomUUID(), title, ownerName, executorName, humanReview, repeat: repeat ?? 'weekly' };
  return { ...series, status: 'active', lastOccurredOn: null } satisfies ProjectTaskSeriesDto;
};

export const newManager = (enabled: boolean): ProjectManagerDto => ({
  enabled,
  status: 'active',
  name: MANAGER.senderName,
  digitalEmployeeId: MANAGER.senderId,
  instructions: null,
  reviewPolicy: 'manager',
  lastTurnAt: enabled ? now() : null,
  busy: false,
});
