import type { CardAction } from '@/contracts/cards';
import type { DraftEditValues } from '@/contracts/drafts';
import {
  TASK_PRIORITY_LABELS,
  TASK_REQUEST_STATUS_LABELS,
  TASK_STATUS_LABELS,
  TaskActionInput,
  type TaskCommunication,
  type TaskRequestDto,
} from '@/contracts/tasks';
import type { Enterprise } from '../enterprise';
import { momentOf, now } from '../moments';
import type { TaskRequests } from '../tasks/task-requests';
import { seenBy, type TaskAction } from '../tasks/task-rules';
import type { Tasks } from '../tasks/tasks';
import { button, fieldsOf, type Kind, timeText } from './kinds';

const planOf = ({
  title = '',
  priority = 'medium',
  plannedEndAt,
  description,
  completionCriteria,
}: DraftEditValues) => ({
  title,
  priority,
  plannedStartAt: now(),
  plannedEndAt: momentOf(plannedEndAt),
  description: description ?? null,
  completionCriteria: completionCriteria ?? null,
});

const planFields = ({ plannedEndAt, priority = 'medium', completionCriteria, description }: DraftEditValues) => ({
  计划结束: plannedEndAt && timeText(momentOf(plannedEndAt)),
  优先级: TASK_PRIORITY_LABELS[priority],
  完成标准: completionCriteria,
  任务内容: description,
});

/** Changing a task takes a form, which a card has no room for. */
const TASK_BUTTONS: Partial<Record<TaskAction, CardAction>> = {
  submit_completion: button('submit_completion', '提交完成', { tone: 'primary' }),
  accept_pass: button('accept_pass', '验收通过', { tone: 'primary' }),
  unblock: button('unblock', '解除阻塞', { tone: 'primary' }),
  update_progress: button('update_progress', '更新进度', { needsInput: true }),
  accept_return: button('accept_return', '退回', { needsInput: true, inputLabel: '退回原因' }),
  block: button('block', '标记阻塞', { needsInput: true, inputLabel: '阻塞原因' }),
};

export const taskCards = (tasks: Tasks): Kind => ({
  fields: (values) => fieldsOf(planFields(values)),
  create: (values, me) => tasks.create(me, me, planOf(values)),
  card: (id, me) => {
    const task = seenBy(me, tasks.get(me, id));
    const { title, status, revision, overdue, allowedActions, plannedEndAt } = task;
    return {
      title,
      statusLabel: [TASK_STATUS_LABELS[status], overdue && '已逾期'].filter(Boolean).join(' · '),
      revision,
      needsMyAction: allowedActions.includes('accept_pass'),
      fields: fieldsOf({
        负责人: task.assigneeName,
        计划结束: timeText(plannedEndAt),
        优先级: TASK_PRIORITY_LABELS[task.priority],
        当前进度: `${task.progressPercent}%`,
        阻塞原因: task.blockedReason,
      }),
      actions: [
        ...Object.values(TASK_BUTTONS).filter(({ key }) => allowedActions.includes(key)),
        button('view', '查看详情', { href: `/work/tasks?focus=${id}` }),
      ],
    };
  },
  act: (id, me, input) => void tasks.act(me, id, TaskActionInput.parse(input)),
});

/** What either side may do with a request. */
const REQUEST_BUTTONS: Partial<Record<TaskRequestDto['status'], { assignee: CardAction[]; initiator: CardAction[] }>> =
  {
    pending_assignee: {
      assignee: [
        button('accept', '接受', { tone: 'primary' }),
        button('feedback', '反馈', { needsInput: true }),
        button('reject', '拒绝', { tone: 'danger', needsInput: true }),
      ],
      initiator: [button('withdraw', '撤回')],
    },
    feedback_pending_initiator: {
      assignee: [],
      initiator: [button('resend', '重新发送', { tone: 'primary' }), button('withdraw', '撤回')],
    },
  };

const threadOf = (title: string, said: TaskCommunication[]) =>
  said.length
    ? {
        title,
        items: said.map(({ authorName, createdAt, body }) => ({
          actor: authorName,
          time: timeText(createdAt),
          text: body,
        })),
      }
    : undefined;

export const requestCards = (requests: TaskRequests, enterprise: Enterprise): Kind => ({
  fields: ({ assigneeId, requiresAcceptance, ...values }) =>
    fieldsOf({
      负责人: enterprise.people.find(({ id }) => id === assigneeId)?.name,
      ...planFields(values),
      验收设置: requiresAcceptance ? '需要验收' : '无需验收',
    }),
  create: ({ assigneeId = '', requiresAcceptance = false, ...values }, me) => {
    const assignee = enterprise.personOf(assigneeId);
    return { ...requests.send(me, assignee, { ...planOf(values), requiresAcceptance }), others: [assignee] };
  },
  card: (id, me) => {
    const request = requests.get(me, id);
    const buttons = REQUEST_BUTTONS[request.status]?.[request.assigneeId === me.id ? 'assignee' : 'initiator'] ?? [];
    return {
      title: request.title,
      statusLabel: TASK_REQUEST_STATUS_LABELS[request.status],
      revision: request.revision,
      needsMyAction: buttons.some(({ tone }) => tone === 'primary'),
      fields: fieldsOf({
        发起人: request.initiatorName,
        负责人: request.assigneeName,
        计划结束: request.plannedEndAt && timeText(request.plannedEndAt),
        优先级: TASK_PRIORITY_LABELS[request.priority],
      }),
      actions: [...buttons, button('view', '查看详情', { href: `/work/tasks?tab=requests&focus=${id}` })],
      thread: threadOf('沟通记录', request.communications),
    };
  },
  act: (id, me, { action, ...input }) => void requests.act(me, id, { ...input, action: action as 'accept' }),
});
