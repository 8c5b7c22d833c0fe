/*
 * Answers requests about approvals and keeps their current state in memory. A deed is checked
 * here, worked out by acted in the flow, and the result is stored, announced to those concerned
 * and reported in their talks. Storing also brings the applicant's calendar up to date, and the
 * pending list is worked out from the same map whenever it is asked for.
 */
import { ApprovalActionInput, type ApprovalInstanceDto } from '@/contracts/approvals';
import type { PendingItemDto } from '@/contracts/cards';
import { Talks } from '../chats/talks';
import { sampleId } from '../company';
import type { Person } from '../enterprise';
import { alreadyOver, forbidden, notFound, Problem, refuseStale } from '../http';
import { now, wholeDays } from '../moments';
import { Pending } from '../pending/pending';
import { Schedules } from '../schedule/schedules';
import type { Site } from '../site';
import { type Approval, acted, awaited, concerned, seenBy } from './flow';
import { type Receipt, receiptsOf } from './receipts';
import { sampleApprovals } from './samples';

/** What people ask the company for, and who has to agree. */
export class Approvals {
  /**
   * By approval id. A deed replaces the value with a new object and leaves the old one as it was,
   * so act can compare before and after.
   */
  private readonly approvals = new Map<string, Approval>();

  constructor(private readonly site: Site) {
    const { on } = site;
    on('GET /approvals/:id', {}, ({ me, params }) => this.get(me, params.id!));
    on('POST /approvals/:id/actions', { body: ApprovalActionInput }, ({ me, params, body }) =>
      this.act(me, params.id!, body),
    );
    site.of(Pending).from((me) => this.waitingFor(me));
    // Samples go through put as well, so that one already approved with days away has its calendar
    // entry from the start.
    for (const approval of sampleApprovals(site.enterprise)) this.put(approval);
  }

  get(person: Person, id: string): ApprovalInstanceDto {
    const approval = this.approvals.get(id);
    // An unknown id is told apart from one that the person may not see: the first is not found,
    // the second forbidden.
    if (!approval) throw notFound();
    if (!concerned(approval).includes(person.id)) throw forbidden();
    return seenBy(person, approval);
  }

  act(person: Person, id: string, input: ApprovalActionInput): ApprovalInstanceDto {
    const { action, comment, expectedRevision, transferToId } = input;
    const seen = this.get(person, id);
    // On a closed approval, an action that is not open to the person counts as too late. While it
    // is pending, the same case passes here and is refused as forbidden by acted. Revoking an
    // approved one gets through, as allowedActions lists it for the applicant.
    if (seen.status !== 'pending' && !seen.allowedActions.includes(action)) throw alreadyOver();
    refuseStale(expectedRevision, seen);
    // An empty comment counts as none.
    const isMute = !comment;
    if (
      isMute &&
      ((action === 'reject' && seen.requireRejectReason) || (action === 'approve' && seen.requireApprovalComment))
    )
      throw new Problem(400, 'VALIDATION_FAILED', '请填写审批意见');
    const to = transferToId ? this.site.enterprise.personOf(transferToId) : undefined;
    const before = this.approvals.get(id)!;
    // The revision goes up here and not in acted, once for each request that succeeds. acted may
    // throw, so nothing is stored or sent before it has returned.
    const after = { ...acted(before, person, { action, comment, to, at: now() }), revision: before.revision + 1 };
    this.put(after);
    // Sent after storing, so that whoever reads the approval again on this news gets the new
    // state. Taken from after, the list includes a deputy who has just been added.
    this.site.send({ type: 'work.object.updated', objectType: 'approval', objectId: id }, concerned(after));
    this.report(receiptsOf(before, after, { action, comment, person, to }), after);
    return seenBy(person, after);
  }

  /** Keeps an approval, with the days off that it grants in its applicant's calendar. */
  private put(approval: Approval) {
    const { id: sourceApprovalId, title, applicantId, status, away } = approval;
    this.approvals.set(sourceApprovalId, approval);
    const schedules = this.site.of(Schedules);
    // Derived from the approval's id, so the entry is found again at the next change and no second
    // one is made.
    const id = sampleId('schedule', sourceApprovalId);
    const known = schedules.of(applicantId).find((item) => item.id === id);
    // A leave still waiting, or withdrawn before it was granted, gets no entry. Once there is one,
    // any status but approved cancels it: approving adds it as active with revision 1, revoking
    // makes it cancelled with revision 2.
    if (!away || (!known && status !== 'approved')) return;
    schedules.add(applicantId, {
      id,
      title,
      allDay: true,
      ...wholeDays(...away),
      status: status === 'approved' ? 'active' : 'cancelled',
      revision: (known?.revision ?? 0) + 1,
      source: 'approval',
      sourceApprovalId,
    });
  }

  private report(receipts: Receipt[], { id: objectId, title, applicantName }: Approval) {
    // What a receipt holds besides its people and template goes into the message's params. A
    // receipt without people sends nothing.
    for (const { people, templateKey, ...more } of receipts)
      for (const employeeId of people)
        this.site.of(Talks).report(employeeId, {
          templateKey,
          params: { title, applicantName, ...more },
          objectType: 'approval',
          objectId,
        });
  }

  /**
   * Nothing is noted down for this list: once a person has decided, awaited no longer names them
   * and the item is gone.
   */
  private waitingFor({ id: me }: Person): PendingItemDto[] {
    return [...this.approvals.values()]
      .filter((approval) => awaited(approval).some(({ employeeId }) => employeeId === me))
      .map(({ id, title, applicantName, submittedAt }) => ({
        id: `approval:${id}`,
        objectType: 'approval',
        objectId: id,
        templateKey: 'approval_pending',
        params: { title, applicantName },
        conversationId: null,
        messageId: null,
        createdAt: submittedAt,
      }));
  }
}
