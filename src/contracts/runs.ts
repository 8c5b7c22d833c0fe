import { z } from 'zod';
import { count, detail, flag, optionalText, orNull, text, textOrNull } from './detail';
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

// Nothing waits for a run in a state that came later.
const KeptStatus = RunStatus.catch('completed');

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
  type: RunEventType.catch('tool_call'),
  label: text,
  detail: optionalText,
  outcome: detail(z.enum(['ok', 'failed'])),
  payload: detail(jsonObject),
  createdAt: text,
});
export type RunEventDto = z.infer<typeof RunEventDto>;

/** An offered answer: its `value` is sent, its `label` shown. */
export const RunInputOption = z.object({ value: z.string(), label: z.string() });
export type RunInputOption = z.infer<typeof RunInputOption>;

/** A question that a run asks the user. */
export const RunInputRequestDto = z.object({
  id: z.string(),
  runId: z.string(),
  question: text,
  options: listOf(RunInputOption).catch([]),
  allowFreeText: z.boolean().catch(true),
  allowSkip: flag,
  status: z.enum(['pending', 'answered', 'skipped']).catch('answered'),
  defaultAnswer: optionalText,
  deadlineAt: optionalText,
  createdAt: detail(z.string()),
});
export type RunInputRequestDto = z.infer<typeof RunInputRequestDto>;

/** The replies with which the assistant closes a withdrawn or a stopped run. */
export const RUN_ENDED_REPLY_TEXTS = ['已撤回。', '已停止执行。'] as const;

export const ExecutionCardDto = z.object({
  runId: z.string(),
  conversationId: textOrNull,
  /** The reply that the run writes. */
  messageId: textOrNull,
  state: ExecutionCardState,
  status: KeptStatus,
  digitalEmployeeName: textOrNull,
  /** Counted from 1. */
  planStep: detail(z.number().nullable()),
  planTotal: detail(z.number().nullable()),
  events: listOf(RunEventDto).catch([]),
  inputRequest: orNull(RunInputRequestDto),
  retryable: detail(z.boolean()),
  planId: optionalText,
  lead: detail(z.boolean()),
  parentRunId: optionalText,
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
  digitalEmployeeId: textOrNull,
  pinnedSkillName: textOrNull,
});
export type RunAlternativeDto = z.infer<typeof RunAlternativeDto>;

/** A digital employee who could take over a run. */
export const ReassignOptionDto = z.object({ id: z.string(), name: z.string() });
export type ReassignOptionDto = z.infer<typeof ReassignOptionDto>;

export const PlanStepStatus = z.enum(['pending', 'running', 'completed', 'failed', 'skipped', 'handed_off']);
export type PlanStepStatus = z.infer<typeof PlanStepStatus>;

export const PlanFileDto = z.object({ fileRecordId: z.string(), name: text, size: count });
export type PlanFileDto = z.infer<typeof PlanFileDto>;

export const PlanStepDto = z.object({
  /** Counted from 0. */
  index: z.number(),
  request: text,
  /** Who was planned to do it; `executedBy` is who did. */
  executorName: textOrNull,
  executedBy: textOrNull,
  status: PlanStepStatus.catch('pending'),
  runId: textOrNull,
  source: orNull(z.literal('handoff')),
  handoffFrom: textOrNull,
  reason: optionalText,
  /** What the step is doing now. */
  activity: optionalText,
  inputRequest: detail(RunInputRequestDto.nullable()),
  summary: optionalText,
  files: detail(listOf(PlanFileDto)),
});
export type PlanStepDto = z.infer<typeof PlanStepDto>;

export const PlanCardDto = z.object({
  planId: z.string(),
  conversationId: textOrNull,
  /** Where the plan was asked for, when it is carried out elsewhere. */
  originConversationId: optionalText,
  originMessageId: optionalText,
  title: optionalText,
  status: KeptStatus,
  /** Counted from 0. */
  currentStep: count,
  steps: listOf(PlanStepDto).catch([]),
  result: detail(z.object({ text: textOrNull, files: listOf(PlanFileDto).catch([]), by: textOrNull }).nullable()),
  finishedAt: optionalText,
});
export type PlanCardDto = z.infer<typeof PlanCardDto>;
