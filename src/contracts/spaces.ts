import { z } from 'zod';
import { count, detail, flag, optionalText, orNull, text, textOrNull } from './detail';
import { listOf } from './list-of';
import { actionId, filledText, trimmedText, uuid, zonedDateTime } from './primitives';
import { TaskCriteriaText, TaskDescriptionText, TaskPriority, TaskTitleText } from './tasks';

// A collaboration space is a "project" in every key and path of the site.

export const ProjectStatus = z.enum(['active', 'archived', 'closed', 'trashed']);
export type ProjectStatus = z.infer<typeof ProjectStatus>;

export const PROJECT_STATUS_LABELS: Record<ProjectStatus, string> = {
  active: '进行中',
  archived: '已归档',
  closed: '已关闭',
  trashed: '回收站',
};

export const ProjectRole = z.enum(['admin', 'member']);
export type ProjectRole = z.infer<typeof ProjectRole>;

export const PROJECT_ROLE_LABELS: Record<ProjectRole, string> = { admin: '管理员', member: '普通成员' };

/** Who accepts what an AI has done: the project manager AI, or the responsible person every time. */
export const ProjectReviewPolicy = z.enum(['manager', 'human']);
export type ProjectReviewPolicy = z.infer<typeof ProjectReviewPolicy>;

export const PROJECT_REVIEW_POLICY_LABELS: Record<ProjectReviewPolicy, string> = {
  manager: '项目经理 AI 验收，需要时再请人确认',
  human: '每项 AI 任务都由负责人验收',
};

export const ProjectManagerStatus = z.enum(['active', 'paused']);
export type ProjectManagerStatus = z.infer<typeof ProjectManagerStatus>;

export const TaskRepeat = z.enum(['daily', 'weekdays', 'weekly']);
export type TaskRepeat = z.infer<typeof TaskRepeat>;

export const TASK_REPEAT_LABELS: Record<TaskRepeat, string> = { daily: '每日', weekdays: '工作日', weekly: '每周' };

/** Whether the next stage begins by itself or once the owner confirms it. */
export const ProjectStageGate = z.enum(['none', 'owner_confirm']);
export type ProjectStageGate = z.infer<typeof ProjectStageGate>;

export const PROJECT_STAGE_GATE_LABELS: Record<ProjectStageGate, string> = {
  none: '完成后自动进入下一阶段',
  owner_confirm: '负责人确认后进入下一阶段',
};

export const ProjectStageStatus = z.enum(['pending', 'active', 'done']);
export type ProjectStageStatus = z.infer<typeof ProjectStageStatus>;

export const PROJECT_STAGE_STATUS_LABELS: Record<ProjectStageStatus, string> = {
  pending: '未开始',
  active: '进行中',
  done: '已完成',
};

export const ProjectPlanDraftStatus = z.enum(['draft', 'adopted', 'superseded']);
export type ProjectPlanDraftStatus = z.infer<typeof ProjectPlanDraftStatus>;

export const ProjectQuestionStatus = z.enum(['open', 'answered', 'defaulted', 'withdrawn']);
export type ProjectQuestionStatus = z.infer<typeof ProjectQuestionStatus>;

export const PROJECT_MANAGER_KIND = 'project_manager';
export const PROJECT_MANAGER_NAME = '项目经理 AI';

/** The AI that plans a space's work and follows it up. */
export const ProjectManagerDto = z.object({
  enabled: flag,
  status: ProjectManagerStatus.catch('active'),
  name: text,
  digitalEmployeeId: textOrNull,
  instructions: textOrNull,
  reviewPolicy: ProjectReviewPolicy.catch('manager'),
  lastTurnAt: textOrNull,
  busy: flag,
});
export type ProjectManagerDto = z.infer<typeof ProjectManagerDto>;

/** A space in the list. */
export const ProjectCard = z.object({
  id: z.string(),
  name: text,
  description: textOrNull,
  status: ProjectStatus.catch('active'),
  coverSeed: count,
  progressPercent: count,
  memberCount: count,
  taskCount: count,
  myRole: ProjectRole.catch('member'),
  ownerName: text,
  managerEnabled: flag,
  openQuestions: count,
  apps: listOf(z.object({ name: z.string(), openCount: count })).catch([]),
  updatedAt: text,
});
export type ProjectCard = z.infer<typeof ProjectCard>;

export const ProjectDetail = z.object({
  id: z.string(),
  name: text,
  description: textOrNull,
  brief: textOrNull,
  status: ProjectStatus.catch('active'),
  plannedEndAt: textOrNull,
  coverSeed: count,
  myRole: ProjectRole.catch('member'),
  ownerEmployeeId: text,
  ownerName: text,
  isOwner: flag,
  conversationId: textOrNull,
  manager: orNull(ProjectManagerDto),
  memberCount: count,
  taskCount: count,
  progressPercent: count,
  createdAt: text,
});
export type ProjectDetail = z.infer<typeof ProjectDetail>;

/** The most characters of each text. */
export const SPACE_LIMITS = { name: 60, description: 2000, instructions: 4000 };

/** A space begins with no more members than this; others can join later. */
export const MOST_NEW_MEMBERS = 200;

/** Creates a space or changes it. */
export const ProjectFormInput = z.object({
  name: filledText(SPACE_LIMITS.name, '请输入协同空间名称'),
  description: trimmedText(SPACE_LIMITS.description).optional(),
  plannedEndAt: trimmedText(30).optional(),
  ownerEmployeeId: uuid().optional(),
  memberIds: z.array(uuid()).max(MOST_NEW_MEMBERS).optional(),
  managerEnabled: z.boolean().optional(),
});
export type ProjectFormInput = z.infer<typeof ProjectFormInput>;

/** Only the settings that change; `instructions` null clears them. */
export const ProjectManagerSettingsInput = z.object({
  enabled: z.boolean().optional(),
  status: ProjectManagerStatus.optional(),
  instructions: trimmedText(SPACE_LIMITS.instructions).nullish(),
  reviewPolicy: ProjectReviewPolicy.optional(),
});
export type ProjectManagerSettingsInput = z.infer<typeof ProjectManagerSettingsInput>;

export const ProjectMemberDto = z.object({
  employeeId: z.string(),
  name: text,
  departmentName: textOrNull,
  positionName: textOrNull,
  role: ProjectRole.catch('member'),
  lastActiveAt: text,
});
export type ProjectMemberDto = z.infer<typeof ProjectMemberDto>;

/** A task of a space. The `series…` fields tell which occurrence of a repeating task it is. */
export const ProjectTaskRow = z.object({
  id: z.string(),
  title: text,
  /** One of `TaskStatusEnum`, or one that a newer site added. */
  status: text,
  priority: TaskPriority.catch('medium'),
  assigneeId: text,
  assigneeName: text,
  initiatorId: text,
  initiatorName: text,
  plannedEndAt: text,
  progressPercent: count,
  requiresAcceptance: flag,
  overdue: flag,
  stageId: textOrNull,
  stageName: textOrNull,
  executorDigitalEmployeeId: textOrNull,
  executorName: textOrNull,
  executionConversationId: textOrNull,
  createdByManager: flag,
  flowRunId: optionalText,
  flowNodeKey: optionalText,
  flowId: detail(z.string()),
  flowRunTitle: detail(z.string()),
  seriesId: textOrNull,
  occursOn: textOrNull,
  repeat: orNull(TaskRepeat),
  blockedReason: textOrNull,
  revision: count,
  updatedAt: text,
});
export type ProjectTaskRow = z.infer<typeof ProjectTaskRow>;

export const ProjectTaskPage = z.object({ total: count, items: listOf(ProjectTaskRow) });
export type ProjectTaskPage = z.infer<typeof ProjectTaskPage>;

export const CreateProjectTaskInput = z.object({
  actionId: actionId(),
  title: TaskTitleText,
  description: TaskDescriptionText.optional(),
  completionCriteria: TaskCriteriaText.optional(),
  priority: TaskPriority.default('medium'),
  assigneeId: uuid('请选择负责人'),
  executorDigitalEmployeeId: uuid().optional(),
  stageId: uuid().optional(),
  plannedStartAt: zonedDateTime().optional(),
  plannedEndAt: zonedDateTime(),
  requiresAcceptance: z.boolean().default(false),
});
export type CreateProjectTaskInput = z.infer<typeof CreateProjectTaskInput>;

/** A digital employee that may carry out the space's tasks. */
export const ProjectDigitalWorkerDto = z.object({
  id: z.string(),
  name: text,
  description: textOrNull,
});
export type ProjectDigitalWorkerDto = z.infer<typeof ProjectDigitalWorkerDto>;

/** A task as the project manager AI proposes it: people and digital employees by name. */
export const PlanTaskProposal = z.object({
  title: filledText(60),
  spec: trimmedText(4000).default(''),
  acceptance: trimmedText(2000).default(''),
  ownerName: filledText(40),
  executorName: trimmedText(40).nullable().default(null),
  humanReview: z.boolean().default(false),
  priority: TaskPriority.default('medium'),
  dueInDays: z.int().min(1).max(365).default(7),
  repeat: TaskRepeat.nullable().default(null),
});
export type PlanTaskProposal = z.infer<typeof PlanTaskProposal>;

export const PlanStageProposal = z.object({
  name: filledText(40),
  goal: trimmedText(1000).default(''),
  gate: ProjectStageGate.default('none'),
  tasks: z.array(PlanTaskProposal).min(1).max(12),
});
export type PlanStageProposal = z.infer<typeof PlanStageProposal>;

/** A proposed task whose names have been found among the space's members. The limits are the proposal's. */
export const PlanTaskResolved = z.object({
  title: text,
  spec: text,
  acceptance: text,
  ownerName: text,
  executorName: textOrNull,
  humanReview: flag,
  priority: TaskPriority.catch('medium'),
  dueInDays: z.number().catch(7),
  repeat: orNull(TaskRepeat),
  ownerEmployeeId: text,
  executorDigitalEmployeeId: textOrNull,
});
export type PlanTaskResolved = z.infer<typeof PlanTaskResolved>;

export const PlanStageResolved = z.object({
  name: text,
  goal: text,
  gate: ProjectStageGate.catch('none'),
  tasks: listOf(PlanTaskResolved).catch([]),
});
export type PlanStageResolved = z.infer<typeof PlanStageResolved>;

/** A plan that the project manager AI proposes and people adopt. */
export const ProjectPlanDraftDto = z.object({
  id: z.string(),
  projectId: text,
  summary: text,
  status: ProjectPlanDraftStatus.catch('superseded'),
  stages: listOf(PlanStageResolved).catch([]),
  createdAt: text,
  adoptedAt: textOrNull,
  adoptedByName: textOrNull,
  canAdopt: flag,
});
export type ProjectPlanDraftDto = z.infer<typeof ProjectPlanDraftDto>;

/** A task of a stage. Its status is that of a task; while it is only "planned" it has no id yet. */
export const ProjectStageTaskDto = z.object({
  id: textOrNull,
  title: text,
  status: text,
  ownerName: text,
  executorName: textOrNull,
  plannedEndAt: textOrNull,
  humanReview: flag,
  repeat: orNull(TaskRepeat),
});
export type ProjectStageTaskDto = z.infer<typeof ProjectStageTaskDto>;

/** A repeating task of a stage. */
export const ProjectTaskSeriesDto = z.object({
  id: z.string(),
  title: text,
  ownerName: text,
  executorName: textOrNull,
  humanReview: flag,
  repeat: orNull(TaskRepeat),
  status: z.enum(['active', 'ended']).catch('active'),
  lastOccurredOn: textOrNull,
});
export type ProjectTaskSeriesDto = z.infer<typeof ProjectTaskSeriesDto>;

export const ProjectStageDto = z.object({
  id: z.string(),
  position: count,
  name: text,
  goal: textOrNull,
  gate: ProjectStageGate.catch('none'),
  status: ProjectStageStatus.catch('pending'),
  startedAt: textOrNull,
  completedAt: textOrNull,
  tasks: listOf(ProjectStageTaskDto).catch([]),
  series: listOf(ProjectTaskSeriesDto).catch([]),
});
export type ProjectStageDto = z.infer<typeof ProjectStageDto>;

/** A question of the project manager AI to a member. */
export const ProjectQuestionDto = z.object({
  id: z.string(),
  taskId: textOrNull,
  askedToId: text,
  askedToName: text,
  question: text,
  messageId: textOrNull,
  status: ProjectQuestionStatus.catch('withdrawn'),
  options: listOf(z.string()).catch([]),
  recommended: textOrNull,
  dueAt: textOrNull,
  answer: textOrNull,
  answeredAt: textOrNull,
  createdAt: text,
});
export type ProjectQuestionDto = z.infer<typeof ProjectQuestionDto>;

export const AnswerProjectQuestionInput = z.object({ answer: filledText(500, '请选择或填写答案') });
export type AnswerProjectQuestionInput = z.infer<typeof AnswerProjectQuestionInput>;

/** What starts a turn of the project manager AI. */
export const ProjectManagerTrigger = z.object({
  kind: z.enum([
    'message',
    'created',
    'plan_adopted',
    'stage_activated',
    'task_event',
    'worker_event',
    'question_answered',
    'question_due',
    'stalled',
    'members_changed',
    'daily_review',
    'manual',
    'flow_event',
    'flow_fill',
  ]),
  text: z.string(),
  taskId: z.string().optional(),
  messageId: z.string().optional(),
  byEmployeeId: z.string().optional(),
  nodeRunId: z.string().optional(),
  at: z.string(),
});
export type ProjectManagerTrigger = z.infer<typeof ProjectManagerTrigger>;
