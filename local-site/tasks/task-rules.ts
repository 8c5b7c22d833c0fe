import { randomUUID } from 'node:crypto';
import type {
  TaskActionInput,
  TaskCommunication,
  TaskDetailDto,
  TaskPriority,
  TaskStatusEnum,
} from '@/contracts/tasks';
import type { Person } from '../enterprise';
import { now, toldClock } from '../moments';

/** A task as the site keeps it: without what differs with who looks at it, and when. */
export type Task = Omit<TaskDetailDto, 'status' | 'relation' | 'overdue' | 'allowedActions'> & {
  status: TaskStatusEnum;
  /** Who may decide in its initiator's place. */
  deputyId?: string;
};

export type TaskAction = TaskActionInput['action'];

export const isOver = ({ status }: Pick<Task, 'status'>): boolean => status === 'completed' || status === 'cancelled';

export const isLate = (task: Task): boolean => !isOver(task) && task.plannedEndAt < now();

type Offered = Partial<Record<TaskStatusEnum, TaskAction[]>>;

const TO_ASSIGNEE: Offered = {
  in_progress: ['update_progress', 'block', 'submit_completion'],
  blocked: ['unblock'],
};
const TO_INITIATOR: Offered = {
  in_progress: ['edit_core_fields', 'cancel'],
  blocked: ['edit_core_fields', 'cancel'],
  pending_acceptance: ['accept_pass', 'accept_return'],
};

/** Who says whether a result is good enough: of what digital staff has done, whoever answers for it. */
export const isAcceptedBy = (task: Task, personId: string): boolean =>
  personId === (task.executorDigitalEmployeeId ? task.assigneeId : task.initiatorId);

export function allowedActions(task: Task, personId: string): TaskAction[] {
  const { status, assigneeId, initiatorId, deputyId } = task;
  const isJudge = status === 'pending_acceptance' && isAcceptedBy(task, personId);
  const decides = isJudge || initiatorId === personId || deputyId === personId;
  return [...((assigneeId === personId && TO_ASSIGNEE[status]) || []), ...((decides && TO_INITIATOR[status]) || [])];
}

/** A task as a person sees it now. */
export function seenBy({ id }: Person, task: Task): TaskDetailDto & Task {
  const relation = task.assigneeId === id ? 'assigned_to_me' : task.initiatorId === id ? 'created_by_me' : 'none';
  // Nobody else is in the conversation of whoever carries it out.
  const executionConversationId = task.assigneeId === id ? task.executionConversationId : null;
  return {
    ...task,
    executionConversationId,
    relation,
    overdue: isLate(task),
    allowedActions: allowedActions(task, id),
  };
}

/** What an action changes, and how the log puts it. */
type Outcome = Partial<Task> & { summary: string };

const PRIORITIES: Record<TaskPriority, string> = { high: '高', medium: '中', low: '低' };
/** "3月1日 15:00" */
function inWords(moment: string): string {
  const [, month, day, time] = toldClock(moment).split(/[-T]/);
  return `${Number(month)}月${Number(day)}日 ${time}`;
}

function edited(task: Task, patch: TaskActionInput['patch'] = {}): Outcome {
  const changed = (key: keyof typeof patch) => patch[key] !== undefined && patch[key] !== (task[key] ?? '');
  const clauses = [
    changed('title') && `将标题修改为「${patch.title}」`,
    changed('priority') && `将优先级修改为${PRIORITIES[patch.priority!]}`,
    changed('plannedStartAt') && `将开始时间修改为 ${inWords(patch.plannedStartAt!)}`,
    changed('plannedEndAt') && `将截止时间修改为 ${inWords(patch.plannedEndAt!)}`,
    changed('description') && '更新了任务说明',
    changed('completionCriteria') && '更新了完成标准',
    changed('requiresAcceptance') && (patch.requiresAcceptance ? '设置为需要发起人验收' : '设置为无需验收'),
  ];
  return { ...patch, summary: clauses.filter(Boolean).join('，') || '保存了任务' };
}

const done = () => ({ status: 'completed', progressPercent: 100, completedAt: now() }) as const;

/** An action, without what only tells whether its person has seen the latest. */
export type Deed = Omit<TaskActionInput, 'actionId' | 'expectedRevision'>;

/** Whoever does something with a task: a person, or digital staff. */
type Doer = Pick<Person, 'name'>;

const OUTCOMES: Record<TaskAction, (task: Task, input: Deed, doer: Doer) => Outcome> = {
  update_progress: ({ progressRecords }, { progressPercent = 0, progressNote = null }, { name }) => {
    const record = { id: randomUUID(), percent: progressPercent, note: progressNote, recordedByName: name };
    return {
      progressPercent,
      progressRecords: [{ ...record, createdAt: now() }, ...progressRecords],
      summary: `将进度更新为 ${progressPercent}%`,
    };
  },
  block: (_, { reason = null }) => ({ status: 'blocked', blockedReason: reason, summary: '标记了阻塞' }),
  unblock: () => ({ status: 'in_progress', blockedReason: null, summary: '解除了阻塞' }),
  submit_completion: ({ requiresAcceptance }) =>
    requiresAcceptance
      ? { status: 'pending_acceptance', progressPercent: 100, summary: '提交了完成结果' }
      : { ...done(), summary: '完成了任务' },
  accept_pass: () => ({ ...done(), summary: '验收通过了任务' }),
  accept_return: () => ({ status: 'in_progress', summary: '退回了任务' }),
  edit_core_fields: (task, { patch }) => edited(task, patch),
  cancel: (_, { reason = null }) => ({
    status: 'cancelled',
    cancelledAt: now(),
    cancelReason: reason,
    summary: '取消了任务',
  }),
};

const RECEIPTS: Partial<Record<TaskAction, string>> = {
  accept_pass: 'task_acceptance_passed',
  accept_return: 'task_acceptance_returned',
  cancel: 'task_cancelled',
};

/** What the other of the two is told after an action. */
export const receiptOf = (action: TaskAction, { status }: Task): string | undefined =>
  action === 'submit_completion'
    ? status === 'completed'
      ? 'task_completed'
      : 'task_pending_acceptance'
    : RECEIPTS[action];

/** The task after somebody's action. */
export function acted(task: Task, input: Deed, doer: Doer): Task {
  const { summary, ...changes } = OUTCOMES[input.action](task, input, doer);
  return logged({ ...task, ...changes }, doer, input.action, summary, input.reason);
}

export function logged(task: Task, { name }: Doer, action: string, summary: string, reason?: string): Task {
  const entry = { id: randomUUID(), action, summary: name + summary, reason: reason || null, createdAt: now() };
  return { ...task, operationLogs: [entry, ...task.operationLogs] };
}

/** What somebody writes about a task or a request. */
export const communication = ({ id, name }: Person, body: string): TaskCommunication => ({
  id: randomUUID(),
  authorId: id,
  authorName: name,
  body,
  createdAt: now(),
});
