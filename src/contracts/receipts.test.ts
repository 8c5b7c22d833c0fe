import { RECEIPT_COPY } from './receipts';

test.each([
  ['task_request_rejected', { assigneeName: '周启明', title: '报价', reason: '' }, '周启明 拒绝了任务请求「报价」'],
  ['task_cancelled', { title: '报价', actorName: null }, '任务「报价」已被对方取消'],
  ['task_cancelled', { title: '报价', actorName: '' }, '任务「报价」已被取消'],
  ['approval_rejected', { title: '报价' }, '你的申请「报价」被审批人拒绝'],
  ['meeting_updated', { title: '周会', from: '周二 9:00', to: '' }, '会议「周会」信息已更新，请确认最新安排'],
  ['meeting_feedback', { participantName: '李芸', title: '周会' }, '李芸 反馈了会议「周会」的意见'],
])('%s with only %j reads "%s"', (key, some, text) => {
  expect(RECEIPT_COPY[key]?.(some)).toBe(text);
});

test('a key that is not in the table has no sentence', () => {
  expect(RECEIPT_COPY.constructor).toBeUndefined();
});
