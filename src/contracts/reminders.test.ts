import { REMINDER_COPY } from './reminders';

const params = {
  count: 3,
  leadLabel: '1 天后',
  title: '周会',
  minutes: 15,
  periodLabel: '周报',
  name: '晨报',
  summary: '已发出 2 份。',
  question: '发给谁？',
  reason: '余额不足',
  appName: '客服台',
  body: '有新工单',
  flowName: '评论回复',
  nodeName: '终审',
  verb: '审核',
  projectName: '春季上新',
  what: '选题',
  until: '周五 18:00',
  at: '9:00',
  platformName: '视频号',
  accountName: '小店',
};

test.each([
  ['tasks_due_before', '任务即将到期', '3 项任务将在 1 天后 到期，请提前安排。'],
  ['tasks_overdue_next_day', '任务已逾期', '3 项任务已于计划结束日次日进入逾期，请尽快处理。'],
  ['tasks_overdue_daily', '任务已逾期', '3 项任务仍处于逾期状态，请尽快处理。'],
  ['schedule_starting_soon', '周会', '15 分钟后开始，请提前进入对应页面查看详情。'],
  ['meeting_starting_soon', '周会', '15 分钟后开始，请提前进入对应页面查看详情。'],
  ['report_due', '周报待提交', '本期周报尚未提交，点击前往撰写。'],
  ['automation_done', '晨报已完成', '已发出 2 份。'],
  ['automation_need_input', '晨报需要补充信息', '发给谁？'],
  ['automation_failed', '晨报执行失败', '余额不足'],
  ['automation_verify', '晨报未通过校验，已暂停', '余额不足'],
  ['app_notification', '客服台：周会', '有新工单'],
  ['skill_submission_approved', '技能投稿已通过', '你的技能「晨报」已通过审核，已发布到本企业技能商店'],
  ['skill_submission_rejected', '技能投稿未通过', '你的技能「晨报」未通过审核：余额不足'],
  ['flow_gate_open', '评论回复：「终审」等你审核', '协同空间「春季上新」的流程走到了这一步，需要你审核后继续。'],
  [
    'flow_gate_reminder',
    '评论回复：「终审」还在等你审核',
    '协同空间「春季上新」的流程停在这一步，到时间没有处理会按流程的设置收尾。',
  ],
  [
    'flow_gate_escalated',
    '评论回复：「终审」已退回三次',
    '协同空间「春季上新」：请决定继续修改、按现状通过，或结束本次。',
  ],
  ['flow_node_failed', '评论回复：「终审」没有完成', '余额不足。可以在流程的运行记录里重试。'],
  [
    'flow_node_question',
    '评论回复：「终审」有问题需要你回答',
    '数字员工在这一步的工作对话里提了问题，回答后它会继续。',
  ],
  [
    'flow_node_waiting',
    '评论回复：「终审」还在等你处理',
    '协同空间「春季上新」：选题。到 周五 18:00 还没有处理的话，这次运行会先搁置，之后可以重新打开。',
  ],
  ['flow_start_refused', '评论回复：9:00 的定时运行没有开始', '协同空间「春季上新」：余额不足'],
  ['flow_queue_returned', '评论回复：有一条回复没有发出去', '余额不足。它回到了「待确认」，你写的内容还在。'],
  [
    'flow_stream_failing',
    '评论回复：今天已有 3 条处理失败',
    '协同空间「春季上新」：可能是模型或平台暂时不可用，可以在流程的运行记录里查看。',
  ],
  [
    'flow_queue_waiting',
    '评论回复：3 条等你确认',
    '协同空间「春季上新」里有回复草稿在等你确认；超过一天没有处理的会自动归档。',
  ],
  [
    'channel_page_changed',
    '视频号的页面有变化：选题暂时做不了',
    '账号「小店」：平台改了页面，系统暂时读不出来，已经通知运营人员更新。恢复之前，选题不会自动进行；着急的话请先在平台上手动处理。',
  ],
  [
    'wecom_welcome_unchecked',
    '企业微信欢迎语暂时没有发出',
    '内容检查暂时不可用，新加的客户没有收到欢迎语；检查恢复后，新客户会照常收到。',
  ],
])('%s reads "%s" and "%s"', (key, title, preview) => {
  expect(REMINDER_COPY[key]?.(params)).toEqual({ title, preview });
});

const NOT_RECORDED = '小时没能记录——记录它的应用暂时不能接收。请检查应用是否正常。';
const ALL_WAIT = '小时——记录它的应用暂时不能接收，之后的新内容也在等。请检查应用是否正常。';
const SKIPPED = '条内容，记录它的应用一直没能接收，已跳过，不会自动处理。请到平台上查看，需要的话手动处理：';
const WELCOME = '欢迎语里有内容检查不允许的字词，新加的客户没有收到欢迎语';

test.each<[string, Record<string, unknown>, string]>([
  ['schedule_starting_soon', { title: null, minutes: 5 }, '5 分钟后开始，请提前进入对应页面查看详情。'],
  ['automation_done', { summary: null }, '本次执行已完成，点击查看执行结果。'],
  ['automation_done', { summary: '' }, ''],
  ['automation_need_input', {}, '本次执行需要你补充信息后才能继续。'],
  ['automation_failed', {}, '本次执行未能完成，请检查自动化配置。'],
  ['automation_verify', {}, '请调整任务内容后重新校验，通过后再启用。'],
  ['app_notification', {}, ''],
  ['skill_submission_rejected', { name: '晨报' }, '你的技能「晨报」未通过审核：'],
  ['flow_node_failed', {}, '这一步没有完成。可以在流程的运行记录里重试。'],
  [
    'flow_node_waiting',
    { projectName: '上新', until: '18:00' },
    '协同空间「上新」：这一步没有完成。到 18:00 还没有处理的话，这次运行会先搁置，之后可以重新打开。',
  ],
  [
    'flow_intake_held',
    { projectName: '上新', accountName: '小店', hours: 5, item: '多少钱？', waiting: false },
    `协同空间「上新」：账号「小店」有一条内容已经 5 ${NOT_RECORDED}这条内容：多少钱？`,
  ],
  [
    'flow_intake_held',
    { projectName: '上新', accountName: '', hours: 5 },
    `协同空间「上新」：这个流程的读取停在同一条内容上已经 5 ${ALL_WAIT}`,
  ],
  [
    'flow_intake_passed',
    { projectName: '上新', accountName: '小店', count: 2, items: '多少钱？' },
    `协同空间「上新」：账号「小店」的 2 ${SKIPPED}多少钱？`,
  ],
  [
    'flow_intake_passed',
    { projectName: '上新', count: 2, items: '多少钱？' },
    `协同空间「上新」：这个流程读到的 2 ${SKIPPED}多少钱？`,
  ],
  [
    'channel_page_changed',
    { what: '发布' },
    '平台改了页面，系统暂时读不出来，已经通知运营人员更新。恢复之前，发布不会自动进行；着急的话请先在平台上手动处理。',
  ],
  [
    'wecom_welcome_held',
    { projectName: '上新', flowName: '私域' },
    `协同空间「上新」的「私域」：${WELCOME}。请在流程的设置里修改欢迎语。`,
  ],
  ['wecom_welcome_held', { projectName: '上新', flowName: '' }, `${WELCOME}：请在流程的设置里修改欢迎语。`],
  [
    'flow_events_untaken',
    { event: 'wecom.contact_added' },
    '有新加的企业微信客户，但没有启用「私域同步」流程来接收：启用后会补上。这些客户最多保留 30 天。',
  ],
  ['flow_events_untaken', {}, '收到了外部事件，但没有启用的流程来接收：启用后会补上。这些事件最多保留 3 天。'],
  [
    'flow_events_last_call',
    { event: 'wecom.contact_added', count: 4, days: 2 },
    '还有 4 位新加的企业微信客户没有流程接收，最早的 2 天后不再保留：启用「私域同步」后会补上。',
  ],
  [
    'flow_events_last_call',
    { count: 4, days: 2 },
    '还有 4 个外部事件没有流程接收，最早的 2 天后不再保留：启用对应的流程后会补上。',
  ],
])('%s with only %j previews "%s"', (key, some, preview) => {
  expect(REMINDER_COPY[key]?.(some).preview).toBe(preview);
});
