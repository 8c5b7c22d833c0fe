import { z } from 'zod';
import { listOf } from '@/contracts/list-of';
import { lookupTable } from '@/contracts/lookup-table';
import type { ChatMessageDto } from '@/contracts/messages';
import type { PlanCardDto, PlanStepDto, RunInputRequestDto } from '@/contracts/runs';
import { t } from '@/i18n/locale';
import { inOneLine } from '@/ui';
import { isActive } from '../run-rules';
import { workerName, workText } from '../run-texts';

/** A plan that a message tells of, and the conversation in which its steps can be followed. */
export type PlanLink = { planId: string; threadConversationId: string | null };

const PlanLink = z.object({
  planId: z.string().min(1),
  threadConversationId: z.string().min(1).nullable().catch(null),
});
const PlanLinks = listOf(PlanLink);

export function plansOf({ kind, senderType, content }: ChatMessageDto): PlanLink[] {
  if (kind !== 'text' || senderType === 'user') return [];
  const isListed = Array.isArray(content.plans) && content.plans.length > 0;
  const links = PlanLinks.parse(isListed ? content.plans : [content]);
  return links.filter(({ planId }, index) => links.findIndex((link) => link.planId === planId) === index);
}

const isAsking = ({ inputRequest }: PlanStepDto): boolean => inputRequest?.status === 'pending';

/** The step that the plan has come to. */
export const planCurrentStep = ({ steps, currentStep }: PlanCardDto): PlanStepDto | null =>
  steps.find((step) => step.status === 'running' || isAsking(step)) ?? steps[currentStep] ?? steps.at(-1) ?? null;

export const planQuestion = ({ steps }: PlanCardDto): RunInputRequestDto | null =>
  steps.find(isAsking)?.inputRequest ?? null;

/** Who did the step, or else who shall do it. */
export const planStepWho = (step: PlanStepDto | null, assistantName: string): string =>
  workerName(step?.executedBy ?? step?.executorName, assistantName);

const isLive = ({ runId, status }: PlanStepDto): boolean =>
  runId !== null && (status === 'running' || status === 'pending');

/** The run that can be stopped or given to somebody else. */
export function planLiveRunId(plan: PlanCardDto): string | null {
  const current = planCurrentStep(plan);
  return (current && isLive(current) ? current : plan.steps.find(isLive))?.runId ?? null;
}

/** The run that may be making a picture or a video just now. */
export const planGeneratingRunId = (plan: PlanCardDto): string | null =>
  isActive(plan.status) && !planQuestion(plan)
    ? (plan.steps.find(({ status }) => status === 'running')?.runId ?? null)
    : null;

export const planFailedStep = ({ status, steps }: PlanCardDto): PlanStepDto | null =>
  (status === 'failed' && steps.findLast((step) => step.status === 'failed')) || null;

/** Nobody had begun yet when the plan was stopped. */
export const isPlanWithdrawn = ({ steps }: PlanCardDto): boolean =>
  steps.every(({ status, executedBy, summary }) => status === 'pending' && !executedBy && !summary);

export type PlanHead = {
  kind: 'running' | 'need_input' | 'completed' | 'handed_off' | 'cancelled' | 'failed';
  text: string;
};

/** The plan in one line. */
export function planHead(plan: PlanCardDto, assistantName: string): PlanHead {
  const { status, steps, result } = plan;
  const current = planCurrentStep(plan);
  const who = planStepWho(current, assistantName);
  switch (status) {
    case 'queued':
    case 'running': {
      const step = (current?.index ?? plan.currentStep) + 1;
      const place = steps.length > 1 ? t('第 {step}/{total} 步', { step, total: steps.length }) : '';
      const doing = workText(current?.activity?.trim(), assistantName) || t('正在思考');
      return { kind: 'running', text: inOneLine(who, place, doing) };
    }
    case 'waiting_input':
      return { kind: 'need_input', text: who ? t('{who} 需要你补充', { who }) : t('需要补充') };
    case 'completed': {
      const by = workerName(result?.by, assistantName) || who;
      return { kind: 'completed', text: by ? t('{who} 已完成', { who: by }) : t('已完成') };
    }
    case 'handed_off':
      return { kind: 'handed_off', text: inOneLine(who, t('已交接')) };
    case 'cancelled':
      return { kind: 'cancelled', text: isPlanWithdrawn(plan) ? t('已撤回') : t('已停止') };
    case 'failed':
      return { kind: 'failed', text: t('未完成') };
  }
}

/** The plan as it will be once the site has taken an answer in; the same plan when it doesn't ask that. */
export function answeredPlan(plan: PlanCardDto, requestId: string, skipped: boolean): PlanCardDto {
  if (!plan.steps.some(({ inputRequest }) => inputRequest?.id === requestId)) return plan;
  const status = skipped ? 'skipped' : 'answered';
  return {
    ...plan,
    status: plan.status === 'waiting_input' ? 'running' : plan.status,
    steps: plan.steps.map((step) =>
      step.inputRequest?.id === requestId ? { ...step, inputRequest: { ...step.inputRequest, status } } : step,
    ),
  };
}

const STEP_TEXT = lookupTable<string>({
  running: '进行中',
  completed: '已完成',
  failed: '未完成',
  skipped: '已跳过',
  handed_off: '已交接',
});

export const planStepText = (status: PlanStepDto['status']): string => t(STEP_TEXT[status] ?? '等待中');
