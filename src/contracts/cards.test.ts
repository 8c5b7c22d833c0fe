import { CardAction, cardKindOf, PENDING_COPY, SetEmailSenderInput } from './cards';

test.each([
  ['relay', undefined, 'relay'],
  ['relay', '公告对象', 'announcement'],
  ['relay', ' 公告对象', 'relay'],
  ['task', '公告对象', 'task'],
] as const)('a %s card with the field %j is of the kind %s', (objectType, label, kind) => {
  expect(cardKindOf({ objectType, fields: label && [{ label, value: '全员' }] })).toBe(kind);
});

test('an action is plain and needs no text unless the site says so', () => {
  expect(CardAction.parse({ key: 'accept', label: '接受' })).toMatchObject({ tone: 'default', needsInput: false });
});

test('a sender is chosen before an e-mail draft changes its mailbox', () => {
  expect(SetEmailSenderInput.safeParse({ accountId: '' }).error?.issues[0]?.message).toBe('请选择发件邮箱');
});

const params = {
  initiatorName: '林一',
  assigneeName: '陈二',
  hostName: '张三',
  inviteeName: '李四',
  applicantName: '王五',
  startedByName: '赵六',
  title: '报价',
  projectName: '春季上新',
  question: '预算多少？',
  appName: '客服台',
  typeName: '工单',
  stage: '复核',
  flowName: '评论回复',
  nodeName: '终审',
  verb: '审核',
  count: 3,
  platformLabel: '视频号',
  nickname: '小店',
};

test.each([
  ['task_request_pending', '林一 请你确认任务「报价」'],
  ['task_request_feedback', '陈二 对任务「报价」提出了修改意见'],
  ['task_pending_acceptance', '任务「报价」等待你验收'],
  ['meeting_invitation_pending', '张三 邀请你参加会议「报价」'],
  ['meeting_feedback_pending', '李四 对会议「报价」提出了反馈'],
  ['approval_pending', '王五 提交的「报价」等待你审批'],
  ['project_question_pending', '「春季上新」的项目经理 AI 需要你回答：预算多少？'],
  ['app_task_pending', '客服台：工单「报价」等待你处理（复核）'],
  ['flow_gate_pending', '「春季上新」的流程「评论回复」：「终审」等你审核'],
  ['flow_gate_escalated_pending', '「春季上新」的流程「评论回复」：「终审」已退回三次，等你决定'],
  ['flow_queue_pending', '评论回复 · 3 条等你确认'],
  ['channel_account_relogin', '视频号账号「小店」登录已过期，请重新扫码'],
  ['channel_account_restricted', '视频号账号「小店」被平台限制，已暂停使用'],
  ['channel_login_risk', '赵六 想在「春季上新」授权视频号账号，需要管理员确认平台风险'],
  ['channel_account_verify', '视频号账号「小店」发布前需要本人验证，请输入短信验证码'],
])('the pending item %s is told in one sentence', (key, sentence) => {
  expect(PENDING_COPY[key]?.(params)).toBe(sentence);
});

test.each([
  ['absent', {}, ' 请你确认任务「」', '账号「」登录已过期，请重新扫码'],
  ['null', { title: null, reason: null }, ' 请你确认任务「」', '账号「」登录已过期，请重新扫码'],
  ['empty', { title: '', reason: '' }, ' 请你确认任务「」', '账号「」，请重新扫码'],
])('%s parameters leave no trace of themselves', (_, given, request, relogin) => {
  expect(PENDING_COPY.task_request_pending?.(given)).toBe(request);
  expect(PENDING_COPY.channel_account_relogin?.(given)).toBe(relogin);
});
