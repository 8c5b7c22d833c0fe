import { z } from 'zod';
import { text, textOrNull } from './detail';
import { lookupTable } from './lookup-table';
import { jsonObject } from './primitives';
import { sentence } from './sentence';

export const REMINDER_KINDS = [
  'tasks_due_before',
  'tasks_overdue',
  'schedule_starting_soon',
  'meeting_starting_soon',
  'report_due',
  'automation',
  'app',
  'skill',
  'flow',
] as const;

export const ReminderDto = z.object({
  id: z.string(),
  /** One of `REMINDER_KINDS`, or one that a newer site added. */
  kind: text,
  templateKey: text,
  params: jsonObject.catch({}),
  objectType: textOrNull,
  objectId: textOrNull,
  readAt: textOrNull,
  createdAt: text,
});
export type ReminderDto = z.infer<typeof ReminderDto>;

type Notice = (params: Record<string, unknown>) => { title: string; preview: string };

const notice = (title: string, preview: string, fallbacks?: Record<string, string>): Notice => {
  const titleOf = sentence(title);
  const previewOf = sentence(preview, fallbacks);
  return (params) => ({ title: titleOf(params), preview: previewOf(params) });
};

const STEP_NOT_DONE = '这一步没有完成';

const intakeStuck = notice(
  '{flowName}：有一条内容一直没能记录',
  '协同空间「{projectName}」：{account}的读取停在同一条内容上已经 {hours} 小时——记录它的应用暂时不能接收，之后的新内容也在等。请检查应用是否正常。{content}',
);
const intakeSkipping = notice(
  '{flowName}：有一条内容一直没能记录',
  '协同空间「{projectName}」：{account}有一条内容已经 {hours} 小时没能记录——记录它的应用暂时不能接收。请检查应用是否正常。{content}',
);
const intakePassed = notice(
  '{flowName}：{count} 条内容没有被记录，已跳过',
  '协同空间「{projectName}」：{source} {count} 条内容，记录它的应用一直没能接收，已跳过，不会自动处理。请到平台上查看，需要的话手动处理：{items}',
);
const pageChanged = notice(
  '{platformName}的页面有变化：{what}暂时做不了',
  '{account}平台改了页面，系统暂时读不出来，已经通知运营人员更新。恢复之前，{what}不会自动进行；着急的话请先在平台上手动处理。',
);
const welcomeHeld = notice(
  '企业微信欢迎语没有发出',
  '欢迎语里有内容检查不允许的字词，新加的客户没有收到欢迎语：请在流程的设置里修改欢迎语。',
);
const welcomeOfFlowHeld = notice(
  '企业微信欢迎语没有发出',
  '协同空间「{projectName}」的「{flowName}」：欢迎语里有内容检查不允许的字词，新加的客户没有收到欢迎语。请在流程的设置里修改欢迎语。',
);

/** New contacts have notices of their own among the events that no flow takes. */
const byEvent =
  (newContact: Notice, other: Notice): Notice =>
  (params) =>
    (params.event === 'wecom.contact_added' ? newContact : other)(params);

/** The text of each reminder, by its template key. */
export const REMINDER_COPY = lookupTable<Notice>({
  tasks_due_before: notice('任务即将到期', '{count} 项任务将在 {leadLabel} 到期，请提前安排。'),
  tasks_overdue_next_day: notice('任务已逾期', '{count} 项任务已于计划结束日次日进入逾期，请尽快处理。'),
  tasks_overdue_daily: notice('任务已逾期', '{count} 项任务仍处于逾期状态，请尽快处理。'),
  schedule_starting_soon: notice('{title}', '{minutes} 分钟后开始，请提前进入对应页面查看详情。'),
  meeting_starting_soon: notice('{title}', '{minutes} 分钟后开始，请提前进入对应页面查看详情。'),
  report_due: notice('{periodLabel}待提交', '本期{periodLabel}尚未提交，点击前往撰写。'),

  automation_done: notice('{name}已完成', '{summary}', { summary: '本次执行已完成，点击查看执行结果。' }),
  automation_need_input: notice('{name}需要补充信息', '{question}', {
    question: '本次执行需要你补充信息后才能继续。',
  }),
  automation_failed: notice('{name}执行失败', '{reason}', { reason: '本次执行未能完成，请检查自动化配置。' }),
  automation_verify: notice('{name}未通过校验，已暂停', '{reason}', {
    reason: '请调整任务内容后重新校验，通过后再启用。',
  }),
  app_notification: notice('{appName}：{title}', '{body}'),
  skill_submission_approved: notice('技能投稿已通过', '你的技能「{name}」已通过审核，已发布到本企业技能商店'),
  skill_submission_rejected: notice('技能投稿未通过', '你的技能「{name}」未通过审核：{reason}'),

  flow_gate_open: notice(
    '{flowName}：「{nodeName}」等你{verb}',
    '协同空间「{projectName}」的流程走到了这一步，需要你{verb}后继续。',
  ),
  flow_gate_reminder: notice(
    '{flowName}：「{nodeName}」还在等你{verb}',
    '协同空间「{projectName}」的流程停在这一步，到时间没有处理会按流程的设置收尾。',
  ),
  flow_gate_escalated: notice(
    '{flowName}：「{nodeName}」已退回三次',
    '协同空间「{projectName}」：请决定继续修改、按现状通过，或结束本次。',
  ),
  flow_node_failed: notice('{flowName}：「{nodeName}」没有完成', '{reason}。可以在流程的运行记录里重试。', {
    reason: STEP_NOT_DONE,
  }),
  flow_node_question: notice(
    '{flowName}：「{nodeName}」有问题需要你回答',
    '数字员工在这一步的工作对话里提了问题，回答后它会继续。',
  ),
  flow_node_waiting: notice(
    '{flowName}：「{nodeName}」还在等你处理',
    '协同空间「{projectName}」：{what}。到 {until} 还没有处理的话，这次运行会先搁置，之后可以重新打开。',
    { what: STEP_NOT_DONE },
  ),
  flow_intake_held: (params) =>
    (params.waiting === false ? intakeSkipping : intakeStuck)({
      ...params,
      account: params.accountName ? `账号「${params.accountName}」` : '这个流程',
      content: params.item ? `这条内容：${params.item}` : '',
    }),
  flow_intake_passed: (params) =>
    intakePassed({
      ...params,
      source: params.accountName ? `账号「${params.accountName}」的` : '这个流程读到的',
    }),
  flow_start_refused: notice('{flowName}：{at} 的定时运行没有开始', '协同空间「{projectName}」：{reason}'),
  flow_queue_returned: notice('{flowName}：有一条回复没有发出去', '{reason}。它回到了「待确认」，你写的内容还在。'),
  flow_stream_failing: notice(
    '{flowName}：今天已有 {count} 条处理失败',
    '协同空间「{projectName}」：可能是模型或平台暂时不可用，可以在流程的运行记录里查看。',
  ),
  flow_queue_waiting: notice(
    '{flowName}：{count} 条等你确认',
    '协同空间「{projectName}」里有回复草稿在等你确认；超过一天没有处理的会自动归档。',
  ),
  channel_page_changed: (params) =>
    pageChanged({ ...params, account: params.accountName ? `账号「${params.accountName}」：` : '' }),
  wecom_welcome_held: (params) => (params.flowName ? welcomeOfFlowHeld : welcomeHeld)(params),
  wecom_welcome_unchecked: notice(
    '企业微信欢迎语暂时没有发出',
    '内容检查暂时不可用，新加的客户没有收到欢迎语；检查恢复后，新客户会照常收到。',
  ),
  flow_events_untaken: byEvent(
    notice(
      '企业微信的新客户还没有流程接收',
      '有新加的企业微信客户，但没有启用「私域同步」流程来接收：启用后会补上。这些客户最多保留 30 天。',
    ),
    notice('有外部事件还没有流程接收', '收到了外部事件，但没有启用的流程来接收：启用后会补上。这些事件最多保留 3 天。'),
  ),
  flow_events_last_call: byEvent(
    notice(
      '企业微信的新客户快要不再保留',
      '还有 {count} 位新加的企业微信客户没有流程接收，最早的 {days} 天后不再保留：启用「私域同步」后会补上。',
    ),
    notice(
      '外部事件快要不再保留',
      '还有 {count} 个外部事件没有流程接收，最早的 {days} 天后不再保留：启用对应的流程后会补上。',
    ),
  ),
});
