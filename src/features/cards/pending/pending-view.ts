import type { PendingItemDto } from '@/contracts/cards';
import { lookupTable } from '@/contracts/lookup-table';
import type { DetailType } from '@/core/links/screens';
import { viewerTypeOf } from '@/features/work/detail-types';

// Texts are keys for `t`, except for those that the site or a person wrote.

const PENDING_KIND = lookupTable({
  task: '任务',
  task_request: '协作任务',
  meeting: '会议',
  meeting_invitation: '会议',
  schedule: '日程',
  approval: '审批',
  project_question: '协同',
});

/** "action" asks for more than a yes or no. */
type Tone = 'action' | 'confirm';

const PENDING_STATUS = lookupTable<{ status: string; tone: Tone }>({
  task_request_pending: { status: '待确认', tone: 'confirm' },
  task_request_feedback: { status: '修改意见', tone: 'action' },
  task_pending_acceptance: { status: '待验收', tone: 'action' },
  meeting_invitation_pending: { status: '待回复', tone: 'confirm' },
  meeting_feedback_pending: { status: '有反馈', tone: 'action' },
  approval_pending: { status: '待审批', tone: 'confirm' },
  project_question_pending: { status: '待回答', tone: 'action' },
});

const SENTENCES = lookupTable({
  task_request_pending: '{initiatorName} 请你确认任务「{title}」',
  task_request_feedback: '{assigneeName} 对任务「{title}」提出了修改意见',
  task_pending_acceptance: '任务「{title}」等待你验收',
  meeting_invitation_pending: '{hostName} 邀请你参加会议「{title}」',
  meeting_feedback_pending: '{inviteeName} 对会议「{title}」提出了反馈',
  approval_pending: '{applicantName} 提交的「{title}」等待你审批',
  project_question_pending: '「{projectName}」的项目经理 AI 需要你回答：{question}',
});
/** What flows and channels ask for: most of it has no title of its own. */
const UNTITLED = lookupTable({
  flow_gate_pending: '「{projectName}」的流程「{flowName}」：「{nodeName}」等你{verb}',
  flow_gate_escalated_pending: '「{projectName}」的流程「{flowName}」：「{nodeName}」已退回三次，等你决定',
  flow_queue_pending: '{flowName} · {count} 条等你确认',
  channel_account_relogin: '{platformLabel}账号「{nickname}」登录已过期，请重新扫码',
  channel_account_restricted: '{platformLabel}账号「{nickname}」被平台限制，已暂停使用',
  channel_login_risk: '{startedByName} 想在「{projectName}」授权{platformLabel}账号，需要管理员确认平台风险',
  channel_account_verify: '{platformLabel}账号「{nickname}」发布前需要本人验证，请输入短信验证码',
});
const FEEDBACK_WITH_REASON = '{assigneeName} 对任务「{title}」提出了修改意见：{reason}';
const APP_TASK = '{appName}：{typeName}「{title}」等待你处理（{stage}）';

/** What an item says of itself, each missing part as an empty text. */
const readerOf =
  ({ params }: Pick<PendingItemDto, 'params'>) =>
  (name: string): string =>
    String(params[name] ?? '');

const TASK_LINK = /\[([^\]\n]*)\]\(task:[^)\s]*\)/g;

export type PendingSentence = { source: string; params: Record<string, string | number> };

function sentenceOf(item: PendingItemDto, source: string): PendingSentence {
  const said = readerOf(item);
  const names = [...source.matchAll(/\{(\w+)\}/g)].map(([, name]) => name!);
  const shown = (name: string) => (name === 'count' ? Number(said(name)) : said(name).replace(TASK_LINK, '$1'));
  return { source, params: Object.fromEntries(names.map((name) => [name, shown(name)])) };
}

export function pendingSentence(item: PendingItemDto): PendingSentence | null {
  const hasReason = item.templateKey === 'task_request_feedback' && readerOf(item)('reason') !== '';
  const source = hasReason ? FEEDBACK_WITH_REASON : SENTENCES[item.templateKey];
  return source ? sentenceOf(item, source) : null;
}

/** A row of what waits. */
export type PendingView = {
  id: string;
  kind: string;
  /** Shown in place of `kind`, as an app wrote it; `statusText` likewise. */
  kindText?: string;
  status: string;
  statusText?: string;
  tone: Tone;
  /** Whom it comes from, or empty. */
  person: string;
  title: string | null;
  /** Shown when there is no title. */
  sentence: PendingSentence | null;
};

export function pendingView(item: PendingItemDto): PendingView {
  const { id, objectType, templateKey } = item;
  const said = readerOf(item);
  const title = said('title') || null;
  if (objectType === 'app_task')
    return {
      id,
      kind: '应用任务',
      kindText: said('typeName') || undefined,
      status: '待处理',
      statusText: said('stage') || said('actionLabel') || undefined,
      tone: 'action',
      person: said('projectName'),
      title,
      sentence: sentenceOf(item, APP_TASK),
    };
  const sentence = pendingSentence(item);
  const words = title ?? (sentence ? null : said('question') || said('summary') || null);
  const untitled = UNTITLED[templateKey];
  const people = ['initiatorName', 'assigneeName', 'hostName', 'inviteeName', 'applicantName'];
  return {
    id,
    kind: PENDING_KIND[objectType] ?? '待办',
    ...(PENDING_STATUS[templateKey] ?? { status: '待处理', tone: 'confirm' }),
    person: people.map(said).find(Boolean) ?? '',
    title: words,
    sentence: sentence ?? (words || !untitled ? null : sentenceOf(item, untitled)),
  };
}

/** Where a press on a pending item leads. */
export type PendingTap =
  | { kind: 'app_task'; id: string }
  | { kind: 'project'; projectId: string; messageId: string | null }
  | { kind: 'open'; type: DetailType; id: string; messageId: string | null; conversationId: string | null }
  | { kind: 'locate'; messageId: string }
  | { kind: 'conversation'; conversationId: string; messageId: string }
  | { kind: 'none' };

/** `shownConversationId` is the conversation on screen; `canLocate` tells whether it can scroll to a message. */
export function pendingTap(
  item: PendingItemDto,
  shownConversationId: string | null | undefined,
  canLocate: boolean,
): PendingTap {
  const { objectType, objectId, messageId, conversationId } = item;
  const said = readerOf(item);
  if (objectType === 'app_task') return { kind: 'app_task', id: objectId };
  if (objectType === 'project_question') {
    const projectId = said('projectId');
    return projectId ? { kind: 'project', projectId, messageId: said('messageId') || null } : { kind: 'none' };
  }
  const type = viewerTypeOf(objectType);
  if (type) return { kind: 'open', type, id: objectId, messageId, conversationId };
  if (!conversationId || !messageId) return { kind: 'none' };
  const isHere = canLocate && conversationId === shownConversationId;
  return isHere ? { kind: 'locate', messageId } : { kind: 'conversation', conversationId, messageId };
}

/** What a conversation shows of all that waits: the assistant everything, a group its own. */
export function visiblePendingItems(
  items: readonly PendingItemDto[],
  conversationId: string | null | undefined,
  conversationType: string | null | undefined,
): readonly PendingItemDto[] {
  if (!conversationId || conversationType === 'assistant') return items;
  return conversationType === 'group' ? items.filter((item) => item.conversationId === conversationId) : [];
}
