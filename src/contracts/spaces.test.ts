import { CreateProjectTaskInput, PlanTaskProposal, ProjectFormInput, ProjectStageDto } from './spaces';

const stageTask = { title: '调研', ownerName: '李雷', executorName: null, plannedEndAt: null, humanReview: false };
const stage = {
  id: 's1',
  position: 0,
  name: '准备',
  goal: null,
  gate: 'none',
  status: 'active',
  startedAt: null,
  completedAt: null,
};

test('a stage lists tasks that are only planned, from sites without repeating tasks too', () => {
  const planned = { ...stageTask, id: null, status: 'planned' };
  const read = ProjectStageDto.parse({ ...stage, tasks: [planned] });
  expect(read).toEqual({ ...stage, tasks: [{ ...planned, repeat: null }], series: [] });
});

test('a proposed task needs only a title and a person', () => {
  expect(PlanTaskProposal.parse({ title: '调研', ownerName: ' 李雷 ' })).toEqual({
    title: '调研',
    spec: '',
    acceptance: '',
    ownerName: '李雷',
    executorName: null,
    humanReview: false,
    priority: 'medium',
    dueInDays: 7,
    repeat: null,
  });
});

test.each([
  [ProjectFormInput, { name: '　 ' }, '请输入协同空间名称'],
  [
    CreateProjectTaskInput,
    { actionId: 'a1', title: '调研', assigneeId: '', plannedEndAt: '2026-03-09T18:00:00+08:00' },
    '请选择负责人',
  ],
])('a form says what is missing (%#)', (schema, input, message) => {
  expect(schema.safeParse(input).error?.issues.map((issue) => issue.message)).toEqual([message]);
});
