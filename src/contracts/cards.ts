import { z } from 'zod';
import { CHANNEL_PENDING_COPY } from './channels';
import { count, detail, flag, orNull, text, textOrNull } from './detail';
import { listOf } from './list-of';
import { lookupTable } from './lookup-table';
import { actionId, jsonObject, trimmedText, uuid } from './primitives';
import { sentence } from './sentence';
import { WriteEnvelope } from './write';

export const CardObjectType = z.enum([
  'task',
  'task_request',
  'schedule',
  'meeting',
  'meeting_invitation',
  'group',
  'relay',
  'delegation',
  'automation',
  'approval',
  'project_plan',
  'project_question',
  'app_task',
  'email',
  'skill_draft',
  'skill_suggestion',
  'flow_gate',
  'channel_account',
]);
export type CardObjectType = z.infer<typeof CardObjectType>;

export const CARD_OBJECT_LABELS: Record<CardObjectType, string> = {
  task: '任务',
  task_request: '任务请求',
  schedule: '日程',
  meeting: '会议',
  meeting_invitation: '会议邀请',
  group: '群聊',
  relay: '传话',
  delegation: '委派执行',
  automation: '自动化',
  approval: '审批',
  project_plan: '计划',
  project_question: '协同提问',
  app_task: '应用任务',
  email: '邮件',
  skill_draft: '技能草稿',
  skill_suggestion: '技能建议',
  flow_gate: '流程确认',
  channel_account: '渠道账号',
};

/** A card's object type, except that an announcement is a relay whose fields name an audience. */
export type CardKind = CardObjectType | 'announcement';

export const CARD_KIND_LABELS: Record<CardKind, string> = { ...CARD_OBJECT_LABELS, announcement: '公告' };

export const ANNOUNCEMENT_AUDIENCE_LABEL = '公告对象';

/** Labels of the action keys that cards offer. */
export const CARD_ACTION_LABELS = {
  accept: '接受',
  reject: '拒绝',
  feedback: '反馈',
  withdraw: '撤回',
  resend: '重新发送',
  update_progress: '更新进度',
  submit_completion: '提交完成',
  block: '标记阻塞',
  unblock: '解除阻塞',
  accept_pass: '验收通过',
  accept_return: '验收退回',
  cancel: '取消',
  edit_core_fields: '修改',
  accept_invitation: '接受邀请',
  invitation_feedback: '反馈',
  approve: '同意',
  urge: '催办',
  revoke: '撤回申请',
};

/** A button of a card. */
export const CardAction = z.object({
  key: z.string(),
  label: z.string(),
  tone: z.enum(['primary', 'default', 'danger']).catch('default'),
  /** The person gives a reason before the action is sent. */
  needsInput: z.boolean().catch(false),
  /** A page of the site that opens instead. */
  href: detail(z.string().min(1)),
  inputLabel: detail(z.string().min(1)),
});
export type CardAction = z.infer<typeof CardAction>;

export const CardField = z.object({ label: z.string(), value: z.string() });
export type CardField = z.infer<typeof CardField>;

/** One of `CardKind`, unless the type is one that a newer site added. */
export const cardKindOf = ({ objectType, fields = [] }: { objectType: string; fields?: CardField[] }): string =>
  objectType === 'relay' && fields.some(({ label }) => label === ANNOUNCEMENT_AUDIENCE_LABEL)
    ? 'announcement'
    : objectType;

/** A card as the site renders it: every text and action arrives ready to show. */
export const BusinessCardDto = z.object({
  draftId: textOrNull,
  /** One of `CardObjectType`, or one that a newer site added. */
  objectType: z.string(),
  objectId: textOrNull,
  title: text,
  statusLabel: text,
  statusTone: text,
  fields: listOf(CardField).catch([]),
  actions: listOf(CardAction).catch([]),
  /** Sent back as `expectedRevision` of an action. */
  revision: count,
  needsMyAction: flag,
  note: detail(z.string().min(1)),
  /** The object's history or discussion. */
  thread: detail(
    z.object({
      title: text,
      items: listOf(z.object({ actor: text, time: text, text })).catch([]),
    }),
  ),
});
export type BusinessCardDto = z.infer<typeof BusinessCardDto>;

/** What confirming a draft does to its object. */
export const DraftOperation = z.enum(['create', 'modify', 'cancel', 'act']);
export type DraftOperation = z.infer<typeof DraftOperation>;

/** {object} stands for the label of the card's kind. */
export const DRAFT_OPERATION_COPY: Record<DraftOperation, { status: string; hint: string; done: string }> = {
  create: { status: '待确认', hint: '确认后才会真正创建。', done: '已创建' },
  modify: { status: '待确认修改', hint: '确认后将更新这条{object}。', done: '已更新' },
  cancel: { status: '待确认取消', hint: '确认后将取消这条{object}，此操作不可撤销。', done: '已取消' },
  act: { status: '待确认', hint: '确认后将立即执行。', done: '已提交' },
};

/** Takes the place of the operation's texts on new drafts that deliver something. */
export const DELIVERY_DRAFT_COPY = {
  relay: { hint: '确认后发送。', done: '已发送' },
  announcement: { hint: '确认后发布。', done: '已发布' },
};

/** A card that waits for its confirmation. Status, operation and type may be ones that this app doesn't know. */
export const DraftDto = z.object({
  id: z.string(),
  status: text,
  operation: text,
  /** With the operation "act", the action that confirming performs. */
  actionKey: detail(z.string()),
  objectType: z.string(),
  objectId: textOrNull,
  title: text,
  fields: listOf(CardField).catch([]),
  /** The revision of the object that the draft was made against. */
  targetRevision: orNull(z.number()),
  /** The mailbox of an e-mail draft, with an empty `accountId` until there is one, and those to choose from. */
  emailSender: z
    .object({
      accountId: text,
      address: text,
      choices: listOf(z.object({ id: z.string(), label: detail(z.string()), address: z.string() })),
    })
    .nullable()
    .catch(null),
});
export type DraftDto = z.infer<typeof DraftDto>;

const filled = detail(z.string().min(1));

/** The content of a chat message that holds a card. */
export const CardMessageContent = z.object({
  draftId: filled,
  objectType: filled,
  objectId: filled,
  title: filled,
  description: filled,
  text: filled,
  projectId: filled,
  /** Wins over the ids above. */
  skillCard: detail(z.object({ objectType: z.enum(['skill_draft', 'skill_suggestion']), objectId: z.string().min(1) })),
});
export type CardMessageContent = z.infer<typeof CardMessageContent>;

export const ConfirmDraftInput = z.object({
  draftId: uuid(),
  actionId: actionId(),
  patch: jsonObject.optional(),
  /** The revision of the object that the draft changes; absent when it creates one. */
  expectedRevision: WriteEnvelope.shape.expectedRevision.optional(),
});
export type ConfirmDraftInput = z.infer<typeof ConfirmDraftInput>;

export const CancelDraftInput = z.object({ draftId: uuid() });
export type CancelDraftInput = z.infer<typeof CancelDraftInput>;

export const ConfirmBatchInput = z.object({ draftIds: z.array(uuid()).min(1).max(20), actionId: actionId() });
export type ConfirmBatchInput = z.infer<typeof ConfirmBatchInput>;

export const ConfirmBatchResult = z.object({
  confirmed: z.int(),
  failed: z.int(),
  results: listOf(
    z.object({
      draftId: z.string(),
      ok: z.boolean(),
      objectType: detail(z.string()),
      objectId: z.string().nullish().catch(null),
      error: detail(z.string()),
    }),
  ),
});
export type ConfirmBatchResult = z.infer<typeof ConfirmBatchResult>;

export const CardActionInput = z.object({
  objectType: CardObjectType,
  objectId: uuid(),
  /** The `key` of one of the card's actions. */
  action: z.string().min(1),
  ...WriteEnvelope.shape,
  reason: trimmedText(1000).optional(),
  progressPercent: z.int().min(0).max(100).optional(),
});
export type CardActionInput = z.infer<typeof CardActionInput>;

/** The labels by which the fields of an e-mail card are found. */
export const EMAIL_CARD_FIELDS = {
  from: '发件邮箱',
  to: '收件人',
  cc: '抄送',
  subject: '主题',
  body: '正文',
  attachments: '附件',
  replyTo: '回复',
  missing: '待补充',
  note: '提示',
  lastFailure: '上次发送',
  result: '发送结果',
  sentAt: '发送时间',
  refused: '被拒收',
};

export const EMAIL_CARD_COPY = {
  status: '待确认发送',
  failedStatus: '发送失败',
  sendingStatus: '发送中…',
  sentStatus: '已发送',
  hint: '确认后从你的邮箱发出，发出后无法撤回。',
  hintFrom: '确认后从「{from}」发出，发出后无法撤回。',
  fromSwitch: '换发件邮箱',
  retryHint: '上次没有发出去：可以说要改什么，或直接重新发送。',
  confirm: '确认发送',
  retry: '重新发送',
  done: '已发送',
};

export const SetEmailSenderInput = z.object({ accountId: uuid('请选择发件邮箱') });
export type SetEmailSenderInput = z.infer<typeof SetEmailSenderInput>;

/** Something that waits for the viewer; its card may stand in a conversation. */
export const PendingItemDto = z.object({
  id: z.string(),
  /** One of `CardObjectType`, or one that a newer site added. */
  objectType: z.string(),
  objectId: z.string(),
  /** A key of `PENDING_COPY`, or one that this app doesn't know yet. */
  templateKey: text,
  params: jsonObject.catch({}),
  conversationId: textOrNull,
  messageId: textOrNull,
  createdAt: text,
});
export type PendingItemDto = z.infer<typeof PendingItemDto>;

export const PENDING_COPY = lookupTable({
  task_request_pending: sentence('{initiatorName} 请你确认任务「{title}」'),
  task_request_feedback: sentence('{assigneeName} 对任务「{title}」提出了修改意见'),
  task_pending_acceptance: sentence('任务「{title}」等待你验收'),
  meeting_invitation_pending: sentence('{hostName} 邀请你参加会议「{title}」'),
  meeting_feedback_pending: sentence('{inviteeName} 对会议「{title}」提出了反馈'),
  approval_pending: sentence('{applicantName} 提交的「{title}」等待你审批'),
  project_question_pending: sentence('「{projectName}」的项目经理 AI 需要你回答：{question}'),
  app_task_pending: sentence('{appName}：{typeName}「{title}」等待你处理（{stage}）'),
  flow_gate_pending: sentence('「{projectName}」的流程「{flowName}」：「{nodeName}」等你{verb}'),
  flow_gate_escalated_pending: sentence('「{projectName}」的流程「{flowName}」：「{nodeName}」已退回三次，等你决定'),
  flow_queue_pending: sentence('{flowName} · {count} 条等你确认'),
  ...CHANNEL_PENDING_COPY,
});
