import { DraftEditValues, draftEditable } from './drafts';

test.each([
  ['draft', 'create', 'task_request', true],
  ['draft', 'create', 'approval', false],
  ['confirming', 'create', 'meeting', false],
  ['draft', 'modify', 'meeting', true],
  ['draft', 'modify', 'task', false],
  ['draft', 'cancel', 'schedule', false],
])('a %s to %s a %s may be edited: %s', (status, operation, objectType, editable) => {
  expect(draftEditable({ status, operation, objectType })).toBe(editable);
});

test.each([
  [{ title: ' ' }, '请输入标题'],
  [{ title: '题'.repeat(61) }, '标题不超过 60 个字符'],
  [{ startAt: '2025-03-01T09:30:00' }, '时间格式不正确'],
  [{ plannedEndAt: '2025-03-01T09:30Z' }, '时间格式不正确'],
  [{ participantIds: Array(101).fill('11111111-1111-1111-1111-111111111111') }, '参会人最多 100 位'],
])('an edit with the wrong values %# says what is wrong', (values, message) => {
  expect(DraftEditValues.safeParse(values).error?.issues.map((issue) => issue.message)).toEqual([message]);
});

test('an edit holds only what was edited', () => {
  const edit = { startAt: '2025-03-01T09:30', recurrence: null };
  expect(DraftEditValues.parse(edit)).toEqual(edit);
});
