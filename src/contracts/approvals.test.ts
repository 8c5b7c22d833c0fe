import { ApprovalListQuery, ApprovalStep, approvalTypeLabel, approverRuleSummary, fillApprovalCopy } from './approvals';

const step = {
  id: 's1',
  nodeId: 'n1',
  kind: 'approver',
  name: '主管',
  mode: 'or',
  status: 'active',
  participants: [],
  startedAt: null,
  endedAt: null,
};

test.each([
  [
    { type: 'manager', level: 2 },
    { type: 'manager', level: 2 },
  ],
  [
    { type: 'manager', level: 4 },
    { type: 'manager', level: 4 },
  ],
  [{ type: 'committee', size: 5 }, { type: 'committee' }],
  ['manager', undefined],
  [null, undefined],
])('a step with the rule %j parses', (rule, read) => {
  expect(ApprovalStep.parse({ ...step, rule }).rule).toEqual(read);
});

test('a step without a rule parses', () => {
  expect(ApprovalStep.parse(step)).toEqual(step);
});

test.each([
  [{ type: 'manager' }, '按直属上级'],
  [{ type: 'manager', level: 3 }, '按第 3 级上级'],
  [{ type: 'manager_chain', toLevel: 3 }, '连续多级上级'],
  [{ type: 'dept_head' }, '部门负责人'],
  [{ type: 'dept_head', level: 2 }, '第 2 级部门负责人'],
  [{ type: 'applicant_pick' }, '申请人自选'],
  [{ type: 'members', employeeIds: Array(101).fill('x') }, '指定成员'],
])('the rule %j is told in one line', (rule, line) => {
  expect(fillApprovalCopy(approverRuleSummary(ApprovalStep.parse({ ...step, rule }).rule!)!)).toBe(line);
});

test.each([
  ['general', ' 用章 ', '用章'],
  ['general', '  ', '通用审批'],
  ['general', undefined, '通用审批'],
  ['leave', '年假', '请假'],
  ['toString', undefined, 'toString'],
])('the type %s of the template %j is called %s', (type, template, label) => {
  expect(approvalTypeLabel(type, template)).toBe(label);
});

test('a list query takes its numbers from the address and fills what is missing', () => {
  expect(ApprovalListQuery.parse({})).toEqual({ tab: 'mine', page: 1, pageSize: 10 });
  expect(ApprovalListQuery.parse({ page: '3' }).page).toBe(3);
  expect(ApprovalListQuery.safeParse({ pageSize: '101' }).success).toBe(false);
});
