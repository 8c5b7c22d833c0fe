import type { ExecutionCardDto, PlanCardDto, PlanStepDto, RunEventDto, RunInputRequestDto } from '@/contracts/runs';

export const eventOf = (seq: number, rest: Partial<RunEventDto> = {}): RunEventDto => ({
  runId: 'run',
  seq,
  type: 'tool_call',
  label: `第${seq}件事`,
  createdAt: `2027-01-01T00:00:${String(seq).padStart(2, '0')}.000Z`,
  ...rest,
});

export const questionOf = (id: string, rest: Partial<RunInputRequestDto> = {}): RunInputRequestDto => ({
  id,
  runId: 'run',
  question: '用什么语气？',
  options: [{ value: 'formal', label: '正式' }],
  allowFreeText: true,
  allowSkip: true,
  status: 'pending',
  ...rest,
});

/** A run that is at work. */
export const cardOf = (rest: Partial<ExecutionCardDto> = {}): ExecutionCardDto => ({
  runId: 'run',
  conversationId: 'talk',
  messageId: null,
  state: 'running',
  status: 'running',
  digitalEmployeeName: null,
  events: [],
  inputRequest: null,
  ...rest,
});

/** A run that waits for an answer. */
export const askingCard = (request: RunInputRequestDto, rest: Partial<ExecutionCardDto> = {}): ExecutionCardDto =>
  cardOf({ runId: request.runId, status: 'waiting_input', state: 'need_input', inputRequest: request, ...rest });

export const planStepOf = (index: number, rest: Partial<PlanStepDto> = {}): PlanStepDto => ({
  index,
  request: '',
  executorName: null,
  executedBy: null,
  status: 'pending',
  runId: null,
  source: null,
  handoffFrom: null,
  ...rest,
});

export const planOf = (steps: PlanStepDto[], rest: Partial<PlanCardDto> = {}): PlanCardDto => ({
  planId: 'plan',
  conversationId: 'thread',
  status: 'running',
  currentStep: 0,
  steps,
  ...rest,
});
