import type { ApprovalInstanceDto, ApprovalParticipant } from '@/contracts/approvals';
import {
  approvalActions,
  approvalParticipantStatus,
  approvalStatusTag,
  approvalStepMode,
  approvalType,
} from './approval-rules';

test.each([
  ['pending', true, { tone: 'request', label: '待审批' }],
  ['pending', false, { tone: 'progress', label: '审批中' }],
  ['approved', true, { tone: 'completed', label: '已同意' }],
  ['paused', false, { tone: 'neutral', label: '' }],
])('a %s approval that needs me: %p', (status, needsMyAction, tag) => {
  expect(approvalStatusTag({ status: status as 'pending', needsMyAction })).toEqual(tag);
});

test.each([
  ['pending', 'active', '审批中'],
  ['pending', 'pending', '待审批'],
  ['transferred', 'active', '已转交'],
])('an approver who is %s in a step that is %s shows as %s', (status, step, label) => {
  expect(approvalParticipantStatus({ status } as ApprovalParticipant, step)).toBe(label);
});

test('whoever only gets a copy needs to agree to nothing', () => {
  expect(approvalStepMode({ kind: 'cc', mode: 'and' })).toBe('抄送');
  expect(approvalStepMode({ kind: 'approver', mode: 'and' })).toBe('会签');
});

test('buttons keep their order and leave out what only the web offers', () => {
  expect(approvalActions({ allowedActions: ['approve', 'transfer', 'reject', 'urge'] })).toEqual([
    'urge',
    'reject',
    'approve',
  ]);
});

test.each([
  ['general', '印章申请', { text: '印章申请', translate: false }],
  ['general', ' ', { text: '通用审批', translate: true }],
  ['leave', '年假', { text: '请假', translate: true }],
])('an approval of type %s by the template "%s"', (businessType, templateName, type) => {
  expect(approvalType({ businessType, templateName } as ApprovalInstanceDto)).toEqual(type);
});
