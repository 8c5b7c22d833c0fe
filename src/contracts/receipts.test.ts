import { RECEIPT_COPY } from './receipts';

const params = {
  initiatorName: '林晓',
  assigneeName: '周启明',
  title: '报价',
  actorName: '陈默',
  hostName: '张立',
  participantName: '李芸',
  reason: '太赶了',
  to: '周三 10:00',
  meetingTitle: '周会',
  managerName: '王宁',
  projectName: '春季上新',
  executorName: '小审',
  applicantName: '赵敏',
  progress: '1/2',
  decision: '同意',
  from: '周二 9:00',
};

test.each([
  ['task_request_received', '林晓 向你发起了任务请求「报价」'],
  ['task_request_accepted', '周启明 接受了任务「报价」'],
  ['task_request_rejected', '周启明 拒绝了任务请求「报价」：太赶了'],
  ['task_request_withdrawn', '林晓 撤回了任务请求「报价」'],
  ['task_request_feedback', '周启明 对任务请求「报价」提出了反馈'],
  ['task_pending_acceptance', '任务「报价」已提交完成，等待你验收'],
  ['task_completed', '任务「报价」已完成'],
  ['task_acceptance_passed', '任务「报价」已验收通过'],
  ['task_acceptance_returned', '任务「报价」被退回：太赶了'],
  ['task_cancelled', '任务「报价」已被陈默取消'],
  ['meeting_invited', '张立 邀请你参加会议「报价」'],
  ['meeting_cancelled', '会议「报价」已取消：太赶了'],
  ['meeting_updated', '会议「报价」改到 周三 10:00（原 周二 9:00），请确认最新安排'],
  ['meeting_accepted', '李芸 已确认参加会议「报价」'],
  ['meeting_declined', '李芸 婉拒了会议「报价」：太赶了'],
  ['meeting_feedback', '李芸 反馈了：太赶了'],
  ['meeting_minutes_ready', '会议「报价」的纪要草稿已生成，请查看并发布'],
  ['meeting_minutes_published', '会议「报价」的纪要已发布，点击查看'],
  ['meeting_task_assigned', '张立 在会议「周会」后给你分派了任务「报价」'],
  ['project_task_assigned', '王宁 在协同空间「春季上新」中给你分派了任务「报价」'],
  ['project_task_executed', '数字员工「小审」已完成协同空间「春季上新」的任务「报价」，等待你验收'],
  ['project_task_blocked', '协同空间「春季上新」的任务「报价」执行受阻：太赶了'],
  ['approval_submitted', '赵敏 提交了「报价」，等待你审批'],
  ['approval_cc', '「报价」已抄送给你（1/2）'],
  ['approval_approved', '你的申请「报价」已通过'],
  ['approval_rejected', '你的申请「报价」被陈默拒绝：太赶了'],
  ['approval_withdrawn', '赵敏 撤销了申请「报价」'],
  ['approval_revoked', '赵敏 撤回了已通过的申请「报价」'],
  ['approval_transferred', '陈默 将「报价」的审批转交给你'],
  ['approval_urged', '赵敏 催办：「报价」等待你审批'],
  ['approval_step_done', '陈默 已同意「报价」，1/2'],
])('%s reads "%s"', (key, text) => {
  expect(RECEIPT_COPY[key]?.(params)).toBe(text);
});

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
