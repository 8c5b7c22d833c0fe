import { z } from 'zod';
import { count, detail, flag, optionalText, text, textOrNull } from './detail';
import { listOf } from './list-of';
import { actionId, filledText, trimmedText, uuid, zonedDateTime } from './primitives';
import { WriteEnvelope } from './write';

export const TaskStatusEnum = z.enum(['in_progress', 'blocked', 'pending_acceptance', 'completed', 'cancelled']);
export type TaskStatusEnum = z.infer<typeof TaskStatusEnum>;

export const TASK_STATUS_LABELS: Record<TaskStatusEnum, string> = {
  in_progress: '进行中',
  blocked: '已阻塞',
  pending_acceptance: '待验收',
  completed: '已完成',
  cancelled: '已取消',
};

export const TaskPriority = z.enum(['high', 'medium', 'low']);
export type TaskPriority = z.infer<typeof TaskPriority>;

export const TASK_PRIORITY_LABELS: Record<TaskPriority, string> = { high: '高', medium: '中', low: '低' };

export const TaskRequestStatusEnum = z.enum([
  'draft',
  'pending_assignee',
  'feedback_pending_initiator',
  'accepted',
  'rejected',
  'withdrawn',
  'send_failed',
]);
export type TaskRequestStatusEnum = z.infer<typeof TaskRequestStatusEnum>;

export const TASK_REQUEST_STATUS_LABELS: Record<TaskRequestStatusEnum, string> = {
  draft: '草稿',
  pending_assignee: '待负责人处理',
  feedback_pending_initiator: '待发起人处理',
  accepted: '已接受',
  rejected: '已拒绝',
  withdrawn: '已撤回',
  send_failed: '发送失败',
};

/** A file attached to a task; `id` is the attachment's own, `fileRecordId` the stored file's. */
export const TaskFileRef = z.object({
  id: z.string(),
  fileRecordId: z.string(),
  name: text,
  addedByName: textOrNull,
  createdAt: text,
});
export type TaskFileRef = z.infer<typeof TaskFileRef>;

export const TaskProgressRecord = z.object({
  id: z.string(),
  percent: count,
  note: textOrNull,
  recordedByName: textOrNull,
  createdAt: text,
});
export type TaskProgressRecord = z.infer<typeof TaskProgressRecord>;

/** One message in the discussion of a task or a task request. */
export const TaskCommunication = z.object({
  id: z.string(),
  authorId: text,
  authorName: text,
  body: text,
  createdAt: text,
});
export type TaskCommunication = z.infer<typeof TaskCommunication>;

export const TaskOperationLog = z.object({
  id: z.string(),
  action: text,
  /** The change in one sentence, written by the site. */
  summary: text,
  reason: textOrNull,
  createdAt: text,
});
export type TaskOperationLog = z.infer<typeof TaskOperationLog>;

/** A task as lists show it. */
export const TaskDto = z.object({
  id: z.string(),
  title: text,
  description: textOrNull,
  completionCriteria: textOrNull,
  priority: TaskPriority.catch('medium'),
  /** One of `TaskStatusEnum`, or one that a newer site added. */
  status: text,
  revision: count,
  plannedStartAt: text,
  plannedEndAt: text,
  /** The initiator accepts the result before the task completes. */
  requiresAcceptance: flag,
  progressPercent: count,
  blockedReason: textOrNull,
  initiatorId: text,
  initiatorName: text,
  assigneeId: text,
  assigneeName: text,
  overdue: flag,
  /** What the viewer has to do with the task. */
  relation: z.enum(['assigned_to_me', 'created_by_me', 'none']).catch('none'),
  sourceConversationId: textOrNull,
  projectId: optionalText,
  projectName: optionalText,
  stageId: optionalText,
  executorDigitalEmployeeId: optionalText,
  executorName: optionalText,
  /** Where the executor works on the task. */
  executionConversationId: optionalText,
  /** Made by the project manager AI of a space. */
  createdByManager: detail(z.boolean()),
  flowRunId: optionalText,
  flowNodeKey: optionalText,
  completedAt: textOrNull,
  cancelledAt: textOrNull,
  cancelReason: textOrNull,
  createdAt: text,
  updatedAt: text,
});
export type TaskDto = z.infer<typeof TaskDto>;

export const TaskDetailDto = TaskDto.extend({
  materials: listOf(TaskFileRef).catch([]),
  deliverables: listOf(TaskFileRef).catch([]),
  progressRecords: listOf(TaskProgressRecord).catch([]),
  communications: listOf(TaskCommunication).catch([]),
  operationLogs: listOf(TaskOperationLog).catch([]),
  /** What the viewer may do now: values of `TaskActionInput.action`. */
  allowedActions: listOf(z.string()).catch([]),
});
export type TaskDetailDto = z.infer<typeof TaskDetailDto>;

export const TASK_TITLE_MAX = 60;
export const TASK_DESCRIPTION_MAX = 20_000;
export const TASK_CRITERIA_MAX = 2000;

export const TaskTitleText = filledText(TASK_TITLE_MAX, '请输入任务标题', `任务标题不超过 ${TASK_TITLE_MAX} 个字符`);
export const TaskDescriptionText = trimmedText(TASK_DESCRIPTION_MAX, `任务内容不超过 ${TASK_DESCRIPTION_MAX} 个字符`);
export const TaskCriteriaText = trimmedText(TASK_CRITERIA_MAX, `完成标准不超过 ${TASK_CRITERIA_MAX} 个字符`);

const newTask = z.object({
  title: TaskTitleText,
  description: TaskDescriptionText.optional(),
  completionCriteria: TaskCriteriaText.optional(),
  priority: TaskPriority.default('medium'),
  plannedStartAt: zonedDateTime(),
  plannedEndAt: zonedDateTime(),
});

export const CreateSelfTaskInput = newTask.extend({ actionId: actionId() });
export type CreateSelfTaskInput = z.infer<typeof CreateSelfTaskInput>;

/** Proposes a task to another employee, who may accept it. */
export const CreateTaskRequestInput = newTask.extend({
  assigneeId: uuid('请选择负责人'),
  requiresAcceptance: z.boolean().default(false),
  actionId: actionId(),
});
export type CreateTaskRequestInput = z.infer<typeof CreateTaskRequestInput>;

/** `progressPercent` and `progressNote` go with "update_progress", `patch` with "edit_core_fields". */
export const TaskActionInput = WriteEnvelope.extend({
  action: z.enum([
    'update_progress',
    'block',
    'unblock',
    'submit_completion',
    'accept_pass',
    'accept_return',
    'edit_core_fields',
    'cancel',
  ]),
  reason: trimmedText(1000).optional(),
  progressPercent: z.int().min(0).max(100).optional(),
  progressNote: trimmedText(1000).optional(),
  patch: z
    .object({
      title: TaskTitleText,
      description: TaskDescriptionText,
      completionCriteria: TaskCriteriaText,
      priority: TaskPriority,
      plannedStartAt: zonedDateTime(),
      plannedEndAt: zonedDateTime(),
      requiresAcceptance: z.boolean(),
    })
    .partial()
    .optional(),
});
export type TaskActionInput = z.infer<typeof TaskActionInput>;
export type TaskPatch = NonNullable<TaskActionInput['patch']>;

export const AddTaskFileInput = WriteEnvelope.extend({
  kind: z.enum(['material', 'deliverable']),
  fileRecordId: uuid(),
  name: z.string().min(1).max(200),
});
export type AddTaskFileInput = z.infer<typeof AddTaskFileInput>;

export const AddCommunicationInput = z.object({ body: filledText(2000, '请输入内容') });
export type AddCommunicationInput = z.infer<typeof AddCommunicationInput>;

export const DeleteTasksInput = z.object({ ids: z.array(uuid()).min(1).max(200) });
export type DeleteTasksInput = z.infer<typeof DeleteTasksInput>;

export const TaskRequestDto = z.object({
  id: z.string(),
  /** One of `TaskRequestStatusEnum`, or one that a newer site added. */
  status: text,
  revision: count,
  title: text,
  description: textOrNull,
  completionCriteria: textOrNull,
  priority: TaskPriority.catch('medium'),
  plannedStartAt: textOrNull,
  plannedEndAt: textOrNull,
  requiresAcceptance: flag,
  initiatorId: text,
  initiatorName: text,
  assigneeId: text,
  assigneeName: text,
  /** The task that accepting the request made. */
  taskId: textOrNull,
  communications: listOf(TaskCommunication).catch([]),
  createdAt: text,
});
export type TaskRequestDto = z.infer<typeof TaskRequestDto>;

export const RequestActionInput = WriteEnvelope.extend({
  action: z.enum(['accept', 'reject', 'feedback', 'withdraw', 'resend']),
  reason: trimmedText(1000).optional(),
});
export type RequestActionInput = z.infer<typeof RequestActionInput>;
