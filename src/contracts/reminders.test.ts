import { REMINDER_COPY } from './reminders';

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
