import { lookupTable } from '@/contracts/lookup-table';
import {
  type RequestActionInput,
  TASK_REQUEST_STATUS_LABELS,
  type TaskRequestDto,
  TaskRequestStatusEnum,
} from '@/contracts/tasks';
import type { PillTone } from '@/ui';
import type { TaskFilter } from '../task-rules';

// Texts are keys for `t`.

/** How each state looks, and whether the request is over with it, so that nothing can be added. */
const STATES: Record<TaskRequestStatusEnum, { tone: PillTone; isOver: boolean }> = {
  draft: { tone: 'neutral', isOver: false },
  pending_assignee: { tone: 'request', isOver: false },
  feedback_pending_initiator: { tone: 'neutral', isOver: false },
  accepted: { tone: 'completed', isOver: true },
  rejected: { tone: 'rejected', isOver: true },
  withdrawn: { tone: 'cancelled', isOver: true },
  send_failed: { tone: 'rejected', isOver: false },
};

export const requestTone = (status: string): PillTone => lookupTable(STATES)[status]?.tone ?? 'neutral';

export const isRequestOver = (status: string): boolean => lookupTable(STATES)[status]?.isOver ?? false;

const STATUS_LABELS = lookupTable<string>(TASK_REQUEST_STATUS_LABELS);

export const requestStatusLabel = (status: string): string | undefined => STATUS_LABELS[status];

/** The states among which requests can be filtered. */
export const REQUEST_STATUS_FILTERS: readonly string[] = TaskRequestStatusEnum.options.filter(
  (status) => status !== 'draft',
);

type Me = string | null | undefined;
type Sides = Pick<TaskRequestDto, 'assigneeId' | 'initiatorId'>;
type Known = Sides & Pick<TaskRequestDto, 'status'>;

/** On which side of a request a person stands; whoever asked themselves is the one asked. */
function requestRole({ assigneeId, initiatorId }: Sides, me: Me): 'assignee' | 'initiator' | null {
  if (!me) return null;
  if (assigneeId === me) return 'assignee';
  return initiatorId === me ? 'initiator' : null;
}

/** Whether a request waits for the person. */
export const needsMe = ({ status, assigneeId, initiatorId }: Known, me: Me): boolean =>
  Boolean(me) &&
  ((status === 'pending_assignee' && assigneeId === me) ||
    (status === 'feedback_pending_initiator' && initiatorId === me));

/** Whose turn it is, and who is on the other side. */
export function requestRelation(
  request: Known & Pick<TaskRequestDto, 'assigneeName' | 'initiatorName'>,
  me: Me,
): { key: string; params: { name: string } } | null {
  const role = requestRole(request, me);
  const waits = needsMe(request, me);
  if (role === 'assignee')
    return {
      key: waits ? '待我处理 · 来自 {name}' : '发给我的 · 来自 {name}',
      params: { name: request.initiatorName },
    };
  if (role === 'initiator')
    return {
      key: waits ? '待我处理 · 发给 {name}' : '我发起的 · 发给 {name}',
      params: { name: request.assigneeName },
    };
  return null;
}

export type RequestAction = RequestActionInput['action'];

/** What the person can answer. */
export function requestActions(request: Known, me: Me): readonly RequestAction[] {
  const role = requestRole(request, me);
  if (request.status === 'pending_assignee' && role === 'assignee') return ['accept', 'feedback', 'reject'];
  if (request.status === 'pending_assignee' && role === 'initiator') return ['withdraw'];
  if (request.status === 'feedback_pending_initiator' && role === 'initiator') return ['resend', 'withdraw'];
  return [];
}

/** What a request becomes by an answer. */
const LEADS_TO: Record<RequestAction, TaskRequestStatusEnum> = {
  accept: 'accepted',
  feedback: 'feedback_pending_initiator',
  reject: 'rejected',
  withdraw: 'withdrawn',
  resend: 'pending_assignee',
};

export const isAnswered = (action: RequestAction, { status }: Pick<TaskRequestDto, 'status'>): boolean =>
  LEADS_TO[action] === status;

/** Said when an answer has gone through. */
export const REQUEST_TOASTS: Record<RequestAction, string> = {
  accept: '已接受，任务已进入「我负责」',
  feedback: '已提交',
  reject: '已拒绝',
  withdraw: '已撤回',
  resend: '已重新发送',
};

/** What waits for the person first, and then the newest. */
export function requestRows(
  requests: readonly TaskRequestDto[],
  me: Me,
  { status, keyword }: TaskFilter,
): TaskRequestDto[] {
  const wanted = keyword.trim().toLowerCase();
  return requests
    .filter((request) => request.title.toLowerCase().includes(wanted) && (!status || request.status === status))
    .sort(
      (a, b) => Number(needsMe(b, me)) - Number(needsMe(a, me)) || Date.parse(b.createdAt) - Date.parse(a.createdAt),
    );
}
