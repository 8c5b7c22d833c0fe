import {
  APPROVAL_STATUS_LABELS,
  type ApprovalCopy,
  type ApprovalInstanceDto,
  type ApprovalParticipant,
  type ApprovalStatus,
  type ApprovalStep,
  type ApprovalStepStatus,
  type ApprovalTimelineEntry,
  approvalTypeLabel,
  approverRuleSummary,
} from '@/contracts/approvals';
import { lookupTable } from '@/contracts/lookup-table';
import type { PillTone } from '@/ui';

// Labels are keys for `t`.

const STATUS_LABELS = lookupTable<string>(APPROVAL_STATUS_LABELS);

/** How a step, or the end, is marked on the timeline. */
export type StepState = 'done' | 'rejected' | 'waiting' | 'muted' | 'idle';

type State = { tone: PillTone; end: { label: string; state: StepState } | null };

/** How an approval looks in each state, and what ends its timeline. */
const STATES: Record<ApprovalStatus, State> = {
  pending: { tone: 'progress', end: null },
  approved: { tone: 'completed', end: { label: '审批通过，流程结束', state: 'done' } },
  rejected: { tone: 'rejected', end: { label: '审批被拒绝，流程结束', state: 'rejected' } },
  withdrawn: { tone: 'cancelled', end: { label: '申请已撤销', state: 'muted' } },
  revoked: { tone: 'cancelled', end: { label: '申请已撤回', state: 'muted' } },
};

const stateOf = (status: string): State | undefined => lookupTable(STATES)[status];

type Status = Pick<ApprovalInstanceDto, 'status' | 'needsMyAction'>;

export function approvalStatusTag({ status, needsMyAction }: Status): { tone: PillTone; label: string } {
  if (status === 'pending' && needsMyAction) return { tone: 'request', label: '待审批' };
  return { tone: stateOf(status)?.tone ?? 'neutral', label: STATUS_LABELS[status] ?? '' };
}

const STEP_STATES: Record<ApprovalStepStatus, StepState> = {
  pending: 'idle',
  approved: 'done',
  done: 'done',
  rejected: 'rejected',
  active: 'waiting',
  skipped: 'muted',
};

export const approvalStepState = (status: string): StepState => lookupTable(STEP_STATES)[status] ?? 'idle';

/** Who of a step's people have to agree. */
export function approvalStepMode({ kind, mode }: Pick<ApprovalStep, 'kind' | 'mode'>): string {
  if (kind === 'cc') return '抄送';
  return mode === 'and' ? '会签' : mode === 'or' ? '或签' : '依次';
}

export const approvalStepRule = ({ kind, rule }: Pick<ApprovalStep, 'kind' | 'rule'>): ApprovalCopy | null =>
  (kind === 'approver' && rule && approverRuleSummary(rule)) || null;

/** The enterprise's own name for a general approval is shown as it was written. */
export const approvalType = ({ businessType, templateName }: ApprovalInstanceDto) => ({
  text: approvalTypeLabel(businessType, templateName),
  translate: businessType !== 'general' || !templateName.trim(),
});

const PARTICIPANT_LABELS = lookupTable<string>({
  approved: '已同意',
  rejected: '已拒绝',
  transferred: '已转交',
  skipped: '已跳过',
  done: '已抄送',
});

export const approvalParticipantStatus = ({ status }: ApprovalParticipant, stepStatus: string): string =>
  PARTICIPANT_LABELS[status] ?? (stepStatus === 'active' ? '审批中' : '待审批');

/** Null as long as there is no end. */
export const approvalFinalLine = (status: string) => stateOf(status)?.end ?? null;

const ACTIONS = ['urge', 'withdraw', 'reject', 'approve'] as const;
export type OfferedApprovalAction = (typeof ACTIONS)[number];

/** What the site allows and the app offers, in the order of the buttons. */
export const approvalActions = ({ allowedActions }: Pick<ApprovalInstanceDto, 'allowedActions'>) =>
  ACTIONS.filter((action) => allowedActions.includes(action));

type Decided = Pick<ApprovalInstanceDto, 'status' | 'steps' | 'allowedActions'>;

/** Whether a person has already done so. */
export function isDecided(action: OfferedApprovalAction, { status, steps, allowedActions }: Decided, me: string) {
  if (action === 'withdraw') return status === 'withdrawn';
  const has = (done: string) =>
    steps.some(({ participants }) => participants.some((one) => one.employeeId === me && one.status === done));
  if (action === 'reject') return has('rejected');
  return action === 'approve' && has('approved') && !allowedActions.includes(action) && status !== 'withdrawn';
}

const SAID = ['comment', 'urge', 'transfer', 'add_sign'];

/** The part of the history in which people talk to each other. */
export const approvalConversation = (timeline: readonly ApprovalTimelineEntry[]): ApprovalTimelineEntry[] =>
  timeline.filter(({ action }) => SAID.includes(action));
