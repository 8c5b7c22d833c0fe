/*
 * Holds the rules by which an approval moves through its steps, as functions that return a new
 * approval and leave the given one unchanged. advance opens the first step that needs a decision,
 * acted applies a deed to the active step and calls advance when that step is finished. One step
 * is active at a time. Who may do what is worked out from the steps and the status by awaited and
 * allowedActions, for showing and for checking alike.
 */
import { randomUUID } from 'node:crypto';
import type {
  ApprovalActionInput,
  ApprovalInstanceDto,
  ApprovalParticipant,
  ApprovalStatus,
  ApprovalStep,
  ApprovalTimelineEntry,
} from '@/contracts/approvals';
import type { Person } from '../enterprise';
import { forbidden, Problem } from '../http';

/** An approval as the site keeps it: without what differs with who looks at it. */
export type Approval = Omit<
  ApprovalInstanceDto,
  'status' | 'progressText' | 'myRelation' | 'needsMyAction' | 'allowedActions'
> & {
  status: ApprovalStatus;
  /** The days for which its applicant wants to be away. */
  away?: [first: string, last: string];
};

export type ApprovalAction = ApprovalActionInput['action'];

/** What a person does, and when. */
export type Deed = Pick<ApprovalActionInput, 'action' | 'comment'> & { to?: Person; at: string };

/**
 * There is no text for pending, because progressOf then gives the name of the active step.
 */
const CLOSED: Record<Exclude<ApprovalStatus, 'pending'>, string> = {
  approved: '审批通过，流程结束',
  rejected: '审批被拒绝，流程结束',
  withdrawn: '申请已撤销',
  revoked: '申请已撤回',
};

const activeStep = ({ steps }: Approval) => steps.find(({ status }) => status === 'active');

/** Whose word the current step waits for. */
export function awaited(approval: Approval): ApprovalParticipant[] {
  // The status is checked first because withdrawing leaves the steps as they are: a withdrawn
  // approval still has an active step, yet waits for nobody.
  const step = approval.status === 'pending' ? activeStep(approval) : undefined;
  const waiting = step?.participants.filter(({ status }) => status === 'pending') ?? [];
  // In a sequential step only the first who has not decided is asked. In the other modes all of
  // them are asked at once, so 'luo ye' with mode 'and' waits for both.
  return step?.mode === 'sequential' ? waiting.slice(0, 1) : waiting;
}

/** Everybody who may see it. */
export const concerned = ({ applicantId, submitterId, steps }: Approval): string[] => [
  applicantId,
  submitterId,
  ...steps.flatMap(({ participants }) => participants.map(({ employeeId }) => employeeId)),
];

/**
 * Both the list a person sees and the check in acted come from here, so what is offered and what
 * is accepted agree. Commenting is open to anybody while it is pending; whether the person may see
 * the approval at all has to be checked before.
 */
function allowedActions(approval: Approval, { id }: Person): ApprovalAction[] {
  const isMine = approval.applicantId === id;
  if (approval.status !== 'pending') return isMine && approval.status === 'approved' ? ['revoke'] : [];
  const isAwaited = awaited(approval).some(({ employeeId }) => employeeId === id);
  return [
    ...(isAwaited ? (['approve', 'reject', 'transfer'] as const) : []),
    ...(isMine ? (['urge', 'withdraw'] as const) : []),
    'comment',
  ];
}

export const progressOf = (approval: Approval): string =>
  approval.status === 'pending' ? (activeStep(approval)?.name ?? '') : CLOSED[approval.status];

/** An approval as a person sees it now. */
export function seenBy(person: Person, approval: Approval): ApprovalInstanceDto {
  // These fields are worked out on every reading and never stored. Anybody but the applicant
  // counts as approver, even those who only get a copy.
  return {
    ...approval,
    progressText: progressOf(approval),
    myRelation: approval.applicantId === person.id ? 'applicant' : 'approver',
    needsMyAction: awaited(approval).some(({ employeeId }) => employeeId === person.id),
    allowedActions: allowedActions(approval, person),
  };
}

/** Goes on to the next step that somebody has to decide, past those who only get a copy. */
export function advance(approval: Approval, at: string): Approval {
  const steps = [...approval.steps];
  for (const [index, step] of steps.entries()) {
    // Steps that are active or already closed are passed over, so the search goes on where the
    // last one ended.
    if (step.status !== 'pending') continue;
    if (step.kind === 'approver') {
      steps[index] = { ...step, status: 'active', startedAt: at };
      return { ...approval, steps };
    }
    // A copy needs no answer: its people are marked done at the moment the step is reached, and
    // the loop goes on. A leave is so approved in the same call in which the superior agrees.
    const participants = step.participants.map((one) => ({ ...one, status: 'done', decidedAt: at }));
    steps[index] = { ...step, participants, status: 'done', startedAt: at, endedAt: at };
  }
  // No step is left to decide, which is what makes the approval approved.
  return { ...approval, steps, status: 'approved', completedAt: at };
}

const said = (text: string, { action, at, comment }: Deed): ApprovalTimelineEntry => ({
  id: randomUUID(),
  at,
  actorName: null,
  action,
  text,
  comment: comment || null,
});

/** The approval after somebody's deed. */
export function acted(approval: Approval, person: Person, deed: Deed): Approval {
  const { action, at, to } = deed;
  // Checked before anything is built. It also refuses a second decision by the same person, who is
  // no longer awaited after the first.
  if (!allowedActions(approval, person).includes(action)) throw forbidden();
  const { title } = approval;
  // Each case starts from this, so every deed leaves its entry in the timeline, whatever else it
  // changes.
  const told = (text: string) => ({ ...approval, timeline: [...approval.timeline, said(text, deed)] });

  switch (action) {
    case 'comment':
      return told(person.name);
    case 'urge':
      return { ...told(`${person.name} 催办：「${title}」等待你审批`), lastUrgedAt: at };
    case 'withdraw':
      return { ...told('申请已撤销'), status: 'withdrawn', completedAt: at };
    case 'revoke':
      return { ...told('申请已撤回'), status: 'revoked', completedAt: at };
    case 'transfer': {
      if (!to) throw new Problem(400, 'VALIDATION_FAILED', '请选择成员');
      const deputy: ApprovalParticipant = { ...participant(to), note: '临时审批人' };
      // The old approver's entry stays in the step as transferred, which keeps them among those
      // concerned. The deputy joins the same step as pending, and so it stays active.
      const handed = decided(told(`${person.name} 将「${title}」的审批转交给你`), person, 'transferred', deed);
      return changeStep(handed, ({ participants }) => ({ participants: [...participants, deputy] }));
    }
    case 'reject': {
      // The decision is noted before the step is closed, since decided and changeStep only touch
      // an active step. The other way round, the decision would be lost.
      const refused = changeStep(decided(told('已拒绝'), person, 'rejected', deed), () => ({
        status: 'rejected',
        endedAt: at,
      }));
      // Later steps will not be reached any more. Those done before keep their status.
      const steps = refused.steps.map((step) => (step.status === 'pending' ? { ...step, status: 'skipped' } : step));
      return { ...refused, steps, status: 'rejected', completedAt: at };
    }
    case 'approve': {
      const agreed = decided(told('已同意'), person, 'approved', deed);
      // One agreement is enough in mode 'or'. Otherwise the step stays open as long as somebody in
      // it is awaited: of 'luo ye' in mode 'and', the first leaves one waiting, and the second
      // goes on below.
      if (activeStep(agreed)?.mode !== 'or' && awaited(agreed).length) return agreed;
      // Those whose word was no longer needed in mode 'or' are marked skipped, without a time of
      // decision.
      const finished = changeStep(agreed, ({ participants }) => ({
        status: 'approved',
        endedAt: at,
        participants: participants.map((one) => (one.status === 'pending' ? { ...one, status: 'skipped' } : one)),
      }));
      return advance(finished, at);
    }
    default:
      throw forbidden();
  }
}

export const participant = ({ id, name }: Person): ApprovalParticipant => ({
  employeeId: id,
  name,
  status: 'pending',
  comment: null,
  decidedAt: null,
  note: null,
});

/**
 * Without an active step, the steps come back as they were.
 */
const changeStep = (approval: Approval, change: (step: ApprovalStep) => Partial<ApprovalStep>): Approval => ({
  ...approval,
  steps: approval.steps.map((step) => (step.status === 'active' ? { ...step, ...change(step) } : step)),
});

/** Notes down what a person of the current step has decided. */
const decided = (approval: Approval, { id }: Person, status: string, { comment, at }: Deed): Approval =>
  changeStep(approval, ({ participants }) => ({
    participants: participants.map((one) =>
      one.employeeId === id && one.status === 'pending'
        ? { ...one, status, comment: comment || null, decidedAt: at }
        : one,
    ),
  }));
