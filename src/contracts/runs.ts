import { z } from 'zod';
import { listOf } from './list-of';
import { filledText, jsonObject } from './primitives';

// A run is one piece of work that the assistant or a digital employee does for a chat message.
// A plan splits a request into steps, each of them a run.

export const RunKind = z.enum([
  'coordinator_turn',
  'work_execution',
  'knowledge_answer',
  'report_draft',
  'minutes_draft',
  'project_manager',
]);
export type RunKind = z.infer<typeof RunKind>;

export const RunStatus = z.enum([
  'queued',
  'running',
  'waiting_input',
  'completed',
  'failed',
  'cancelled',
  'handed_off',
]);
export type RunStatus = z.infer<typeof RunStatus>;

export const RunEventType = z.enum([
  'auto_selected',
  'note',
  'plan',
  'tool_call',
  'tool_result',
  'file_generated',
  'need_input',
  'input_received',
  'status_change',
  'error',
  'handoff',
  'local.tool',
  'local.approval',
  'local.workspace',
]);
export type RunEventType = z.infer<typeof RunEventType>;

/** What the card shows of a run: finer than its status where a query was answered or found nothing. */
export const ExecutionCardState = z.enum([
  'running',
  'need_input',
  'completed',
  'query_completed',
  'no_match',
  'failed',
  'handed_off',
]);
export type ExecutionCardState = z.infer<typeof ExecutionCardState>;

/** One line of a run's progress. */
export const RunEventDto = z.object({
  runId: z.string(),
  /** Orders the events of a run. */
  seq: z.number(),
  type: RunEventType,
  label: z.string(),
  detail: z.string().nullish(),
  outcome: z.enum(['ok', 'failed']).optional(),
  payload: jsonObject.optional(),
  createdAt: z.string(),
});
export type RunEventDto = z.infer<typeof RunEventDto>;

/** An offered answer: its `value` is sent, its `label` shown. */
export const RunInputOption = z.object({ value: z.string(), label: z.string() });
export type RunInputOption = z.infer<typeof RunInputOption>;

/** A question that a run asks the user. */
export const RunInputRequestDto = z.object({
  id: z.string(),
  runId: z.string(),
  question: z.string(),
  options: z.array(RunInputOption),
  allowFreeText: z.boolean(),
  allowSkip: z.boolean(),
  status: z.enum(['pending', 'answered', 'skipped']),
  defaultAnswer: z.string().nullish(),
  deadlineAt: z.string().nullish(),
  createdAt: z.string().optional(),
});
export type RunInputRequestDto = z.infer<typeof RunInputRequestDto>;

/** The replies with which the assistant closes a withdrawn or a stopped run. */
export const RUN_ENDED_REPLY_TEXTS = ['已撤回。', '已停止执行。'] as const;

export const ExecutionCardDto = z.object({
  runId: z.string(),
  conversationId: z.string().nullable(),
  /** The reply that the run writes. */
  messageId: z.string().nullable(),
  state: ExecutionCardState,
  status: RunStatus,
  digitalEmployeeName: z.string().nullable(),
  /** Counted from 1. */
  planStep: z.number().nullish(),
  planTotal: z.number().nullish(),
  events: listOf(RunEventDto),
  inputRequest: RunInputRequestDto.nullable(),
  retryable: z.boolean().optional(),
  planId: z.string().nullish(),
  lead: z.boolean().optional(),
  parentRunId: z.string().nullish(),
});
export type ExecutionCardDto = z.infer<typeof ExecutionCardDto>;

export const AnswerRunInputInput = z.object({
  requestId: z.string().min(1),
  answer: z.string().max(2000).optional(),
  skipped: z.boolean().default(false),
});
export type AnswerRunInputInput = z.infer<typeof AnswerRunInputInput>;

/** Hands a run to another digital employee or skill. */
export const ReassignRunInput = z
  .object({
    digitalEmployeeId: z.string().min(1).optional(),
    pinnedSkillName: filledText(80).optional(),
  })
  .refine(({ digitalEmployeeId, pinnedSkillName }) => digitalEmployeeId || pinnedSkillName, '请指定数字员工或技能');
export type ReassignRunInput = z.infer<typeof ReassignRunInput>;

/** Another way to do a run: a digital employee, a skill, or the desktop worker on the user's computer. */
export const RunAlternativeDto = z.object({
  kind: z.enum(['worker', 'skill', 'host']),
  name: z.string(),
  digitalEmployeeId: z.string().nullable(),
  pinnedSkillName: z.string().nullable(),
});
export type RunAlternativeDto = z.infer<typeof RunAlternativeDto>;

/** A digital employee who could take over a run. */
export const ReassignOptionDto = z.object({ id: z.string(), name: z.string() });
export type ReassignOptionDto = z.infer<typeof ReassignOptionDto>;

export const PlanStepStatus = z.enum(['pending', 'running', 'completed', 'failed', 'skipped', 'handed_off']);
export type PlanStepStatus = z.infer<typeof PlanStepStatus>;

export const PlanFileDto = z.object({ fileRecordId: z.string(), name: z.string(), size: z.number() });
export type PlanFileDto = z.infer<typeof PlanFileDto>;

export const PlanStepDto = z.object({
  /** Counted from 0. */
  index: z.number(),
  request: z.string(),
  /** Who was planned to do it; `executedBy` is who did. */
  executorName: z.string().nullable(),
  executedBy: z.string().nullable(),
  status: PlanStepStatus.catch('pending'),
  runId: z.string().nullable(),
  source: z.literal('handoff').nullable().catch(null),
  handoffFrom: z.string().nullable(),
  reason: z.string().nullish(),
  /** What the step is doing now. */
  activity: z.string().nullish(),
  inputRequest: RunInputRequestDto.nullish(),
  summary: z.string().nullish(),
  files: z.array(PlanFileDto).optional(),
});
export type PlanStepDto = z.infer<typeof PlanStepDto>;

export const PlanCardDto = z.object({
  planId: z.string(),
  conversationId: z.string().nullable(),
  /** Where the plan was asked for, when it is carried out elsewhere. */
  originConversationId: z.string().nullish(),
  originMessageId: z.string().nullish(),
  title: z.string().nullish(),
  status: RunStatus,
  /** Counted from 0. */
  currentStep: z.number(),
  steps: z.array(PlanStepDto),
  result: z.object({ text: z.string().nullable(), files: z.array(PlanFileDto), by: z.string().nullable() }).nullish(),
  finishedAt: z.string().nullish(),
});
export type PlanCardDto = z.infer<typeof PlanCardDto>;
