import {
  APPROVAL_STATUS_LABELS,
  type ApprovalCopy,
  type ApprovalInstanceDto,
  type ApprovalParticipant,
  type ApprovalStep,
  type ApprovalTimelineEntry,
  approvalTypeLabel,
  approverRuleSummary,
} from '@/contracts/approvals';
import { lookupTable } from '@/contracts/lookup-table';
import type { PillTone } from '@/ui';

// Labels are keys for `t`.

const STATUS_LABELS = lookupTable<string>(APPROVAL_STATUS_LABELS);
const STATUS_TONES = lookupTable<PillTone>({
  pending: 'progress',
  approved: 'completed',
  rejected: 'rejected',
  withdrawn: 'cancelled',
  revoked: 'cancelled',
});

type Status = Pick<ApprovalInstanceDto, 'status' | 'needsMyAction'>;

export function approvalStatusTag({ status, needsMyAction }: Status): { tone: PillTone; label: string } {
  if (status === 'pending' && needsMyAction) return { tone: 'request', label: '待审批' };
  return { tone: STATUS_TONES[status] ?? 'neutral', label: STATUS_LABELS[status] ?? '' };
}

/** How a step, or the end, is marked on the timeline. */
export type StepState = 'done' | 'rejected' | 'waiting' | 'muted' | 'idle';

const STEP_STATES = lookupTable<StepState>({
  approved: 'done',
  done: 'done',
  rejected: 'rejected',
  active: 'waiting',
  skipped: 'muted',
});

export const approvalStepState = (status: string): StepState => STEP_STATES[status] ?? 'idle';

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

const FINAL_LINES = lookupTable<{ label: string; state: StepState }>({
  approved: { label: '审批通过，流程结束', state: 'done' },
  rejected: { label: '审批被拒绝，流程结束', state: 'rejected' },
  withdrawn: { label: '申请已撤销', state: 'muted' },
  revoked: { label: '申请已撤回', state: 'muted' },
});

/** Ends the timeline, once there is an end. */
export const approvalFinalLine = (status: string) => FINAL_LINES[status] ?? null;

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
