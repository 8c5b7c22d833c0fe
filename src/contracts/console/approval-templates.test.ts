import { ApproverRule, fillApprovalCopy } from '@/contracts/approvals';
import {
  ApprovalFlow,
  ApprovalRules,
  approvalTemplateDisplay,
  defaultApproverNodeName,
  UpdateApprovalFormInput,
} from './approval-templates';

const rules = {
  notifyMembersOnPublish: false,
  exception: {
    approver: { empty: 'auto_approve', emptyTransferTo: null, resign: 'remind_admin', resignTransferTo: null },
  },
  autoApproval: 'first_only',
  selfApproval: 'auto_pass',
  permissions: {
    submitOnBehalf: false,
    viewRestricted: true,
    noEditFixedApprover: false,
    noDeleteFixedCc: false,
    allowRevokeAfterApprove: false,
    allowAddApprover: true,
  },
  opinions: { requireApprovalComment: false, requireRejectReason: true, requireSignatureOnApprove: false },
  timeWindow: { allowPast: true },
  projectToSchedule: true,
};

test.each([{}, { exception: {} }, { permissions: {} }])('the rules %j are completed at every depth', (stored) => {
  expect(ApprovalRules.parse(stored)).toEqual(rules);
});

const fork = (nodes: unknown) => ({
  id: 'fork',
  kind: 'condition',
  name: '金额',
  branches: [{ id: 'b1', name: '大额', nodes }],
});

test('a flow is read through all its forks', () => {
  const approver = { id: 'a1', kind: 'approver', name: '主管', rule: { type: 'manager' } };
  const flow = ApprovalFlow.parse({ nodes: [fork([fork([approver])])] });
  const branch = { isDefault: false, match: 'all', rules: [] };
  expect(flow).toMatchObject({
    nodes: [{ branches: [{ ...branch, nodes: [{ branches: [{ ...branch, nodes: [{ mode: 'sequential' }] }] }] }] }],
  });
});

test.each([
  ['a branch without nodes', [fork(undefined)], ['nodes', 0, 'branches', 0, 'nodes']],
  [
    'an unknown node',
    [fork([{ id: 'x', kind: 'timer', name: '等待' }])],
    ['nodes', 0, 'branches', 0, 'nodes', 0, 'kind'],
  ],
])('%s is refused where it stands', (_, nodes, path) => {
  expect(ApprovalFlow.safeParse({ nodes }).error?.issues[0]?.path).toEqual(path);
});

test('a form field without a name is refused', () => {
  const formSchema = { fields: [{ id: 'f1', type: 'text', label: ' ' }] };
  expect(UpdateApprovalFormInput.safeParse({ formSchema }).error?.issues[0]?.message).toBe('请输入字段名称');
});

test.each([
  ['请假', 'leave', '请假'],
  [' 年假 ', 'leave', '年假（请假）'],
  [' 用章 ', 'general', '用章'],
])('the template %j of the type %s shows as %s', (name, type, shown) => {
  expect(approvalTemplateDisplay(name, type)).toBe(shown);
});

test.each([
  [{ type: 'manager' }, '直属上级审批'],
  [{ type: 'manager', level: 2 }, '第 2 级上级审批'],
  [{ type: 'dept_head' }, '部门负责人审批'],
  [{ type: 'members', employeeIds: ['11111111-1111-1111-1111-111111111111'] }, '指定成员审批'],
])('a node with the rule %j is called %s', (rule, name) => {
  expect(fillApprovalCopy(defaultApproverNodeName(ApproverRule.parse(rule))!)).toBe(name);
});
