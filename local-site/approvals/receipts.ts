/*
 * Works out who has to hear of a deed, and with which template, by comparing the approval before
 * and after it. Nothing is sent from here: the receipts go back to the caller, who delivers them.
 */
import type { Person } from '../enterprise';
import { type Approval, type ApprovalAction, awaited, progressOf } from './flow';

/** Who is told something, and what. */
export type Receipt = { people: string[]; templateKey: string; [param: string]: unknown };

type Deed = { action: ApprovalAction; comment?: string | null; person: Person; to?: Person };

const idsOf = (people: { employeeId: string }[]): string[] => people.map(({ employeeId }) => employeeId);

/** Who got a copy up to now. */
const copied = ({ steps }: Approval): string[] =>
  steps.flatMap(({ kind, status, participants }) =>
    kind !== 'approver' && status === 'done' ? idsOf(participants) : [],
  );

/** Lets those know who have to decide, or have waited for it. */
export function receiptsOf(before: Approval, after: Approval, { action, comment, person, to }: Deed): Receipt[] {
  const { applicantId, status } = after;
  const { name: actorName } = person;
  // Taken from before, because after a withdrawal nobody is awaited, and just those who had been
  // asked need to know.
  const asked = idsOf(awaited(before));
  const progress = progressOf(after);
  // Everybody with a time of decision: those who approved, those who handed it on, and those who
  // got a copy. Those skipped have none.
  const decided = after.steps.flatMap(({ participants }) => idsOf(participants.filter(({ decidedAt }) => decidedAt)));
  // Keeps to those who are new, so nobody is asked twice for the same step. When the first of 'luo
  // ye' agrees, the other was awaited before and hears nothing; when the step before theirs ends,
  // both are told.
  const added = (now: string[], known: string[]) => now.filter((id) => !known.includes(id));

  switch (action) {
    case 'urge':
      return [{ people: asked, templateKey: 'approval_urged' }];
    case 'transfer':
      return [{ people: to ? [to.id] : [], templateKey: 'approval_transferred', actorName }];
    case 'withdraw':
      return [{ people: asked, templateKey: 'approval_withdrawn' }];
    case 'revoke':
      return [{ people: decided, templateKey: 'approval_revoked' }];
    case 'reject':
      return [{ people: [applicantId], templateKey: 'approval_rejected', actorName, reason: comment }];
    case 'approve':
      // An approval can finish a step, open the next and send copies all at once. Where one of
      // these did not happen, its receipt has no people.
      return [
        status === 'approved'
          ? { people: [applicantId], templateKey: 'approval_approved' }
          : { people: [applicantId], templateKey: 'approval_step_done', actorName, decision: '同意', progress },
        { people: added(idsOf(awaited(after)), asked), templateKey: 'approval_submitted' },
        { people: added(copied(after), copied(before)), templateKey: 'approval_cc', progress },
      ];
    default:
      return [];
  }
}
