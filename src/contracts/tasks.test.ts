import { CreateSelfTaskInput, CreateTaskRequestInput, TaskActionInput } from './tasks';

const task = {
  title: '整理报价',
  plannedStartAt: '2025-03-01T09:00:00Z',
  plannedEndAt: '2025-03-02T18:00:00.000+08:00',
  actionId: 'a1',
};

test('a new task gets its priority and a title without the spaces around it', () => {
  const title = '题'.repeat(60);
  expect(CreateSelfTaskInput.parse({ ...task, title: `　${title} ` })).toEqual({ ...task, title, priority: 'medium' });
});

test.each([
  [{ title: '　 ' }, '请输入任务标题'],
  [{ title: '题'.repeat(61) }, '任务标题不超过 60 个字符'],
  [{ description: '字'.repeat(20_001) }, '任务内容不超过 20000 个字符'],
  [{ completionCriteria: '字'.repeat(2001) }, '完成标准不超过 2000 个字符'],
  [{ assigneeId: '' }, '请选择负责人'],
  [{ assigneeId: undefined }, '请选择负责人'],
])('a task request with %o is refused', (wrong, message) => {
  const request = { ...task, assigneeId: '11111111-1111-1111-1111-111111111111', ...wrong };
  expect(CreateTaskRequestInput.safeParse(request).error?.issues.map((issue) => issue.message)).toEqual([message]);
});

test.each(['2025-03-01T09:00:00', '2025-03-01T09:00Z', '2025-03-01'])('a start of %s is refused', (plannedStartAt) => {
  expect(CreateSelfTaskInput.safeParse({ ...task, plannedStartAt }).success).toBe(false);
});

test('a correction of a task carries only what changed', () => {
  const correction = { actionId: 'a1', expectedRevision: 0, action: 'edit_core_fields', patch: { priority: 'high' } };
  expect(TaskActionInput.parse(correction)).toEqual(correction);
});
