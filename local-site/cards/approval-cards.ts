import { APPROVAL_STATUS_LABELS, ApprovalActionInput } from '@/contracts/approvals';
import type { Approvals } from '../approvals/approvals';
import { forbidden } from '../http';
import { button, fieldsOf, type Kind } from './kinds';

/** What others ask for is decided on its card, too. Nobody drafts an approval here. */
export const approvalCards = (approvals: Approvals): Kind => ({
  fields: () => [],
  create: () => {
    throw forbidden();
  },
  card: (id, me) => {
    const { title, status, revision, applicantName, fields, needsMyAction, ...approval } = approvals.get(me, id);
    const values = fields.map(({ label, value }) => [label, value]);
    return {
      title,
      statusLabel: needsMyAction ? '待审批' : APPROVAL_STATUS_LABELS[status as 'pending'],
      revision,
      needsMyAction,
      fields: fieldsOf({ 申请人: applicantName, ...Object.fromEntries(values) }),
      actions: [
        ...(needsMyAction && !approval.requireApprovalComment ? [button('approve', '同意', { tone: 'primary' })] : []),
        ...(needsMyAction
          ? [button('reject', '拒绝', { tone: 'danger', needsInput: true, inputLabel: '拒绝理由' })]
          : []),
        button('view', '查看详情', { href: `/approvals?focus=${id}` }),
      ],
    };
  },
  act: (id, me, { reason, ...input }) =>
    void approvals.act(me, id, ApprovalActionInput.parse({ ...input, comment: reason })),
});
