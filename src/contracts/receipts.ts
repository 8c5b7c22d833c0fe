import { z } from 'zod';
import { lookupTable } from './lookup-table';
import { jsonObject, uuid } from './primitives';
import { type Sentence, sentence } from './sentence';

/** The content of a message that tells what happened to a work object. */
export const ReceiptContent = z.object({
  templateKey: z.string(),
  params: jsonObject.default({}),
  objectType: z.enum(['task', 'task_request', 'schedule', 'meeting', 'report', 'approval']),
  objectId: uuid(),
});
export type ReceiptContent = z.infer<typeof ReceiptContent>;

/** Appends the reason when one was given. */
const withReason = (template: string, fallbacks?: Record<string, string>): Sentence => {
  const plain = sentence(template, fallbacks);
  const reasoned = sentence(`${template}：{reason}`, fallbacks);
  return (params) => (params.reason ? reasoned : plain)(params);
};

const meetingMoved = sentence('会议「{title}」改到 {to}（原 {from}），请确认最新安排');
const meetingChanged = sentence('会议「{title}」信息已更新，请确认最新安排');
const meetingRemark = sentence('{participantName} 反馈了：{reason}');
const meetingOpinion = sentence('{participantName} 反馈了会议「{title}」的意见');

/** The sentence of each receipt, by its template key. */
export const RECEIPT_COPY = lookupTable<Sentence>({
  task_request_received: sentence('{initiatorName} 向你发起了任务请求「{title}」'),
  task_request_accepted: sentence('{assigneeName} 接受了任务「{title}」'),
  task_request_rejected: withReason('{assigneeName} 拒绝了任务请求「{title}」'),
  task_request_withdrawn: sentence('{initiatorName} 撤回了任务请求「{title}」'),
  task_request_feedback: sentence('{assigneeName} 对任务请求「{title}」提出了反馈'),
  task_pending_acceptance: sentence('任务「{title}」已提交完成，等待你验收'),
  task_completed: sentence('任务「{title}」已完成'),
  task_acceptance_passed: sentence('任务「{title}」已验收通过'),
  task_acceptance_returned: withReason('任务「{title}」被退回'),
  task_cancelled: sentence('任务「{title}」已被{actorName}取消', { actorName: '对方' }),

  meeting_invited: sentence('{hostName} 邀请你参加会议「{title}」'),
  meeting_cancelled: withReason('会议「{title}」已取消'),
  meeting_updated: (params) => (params.to ? meetingMoved : meetingChanged)(params),
  meeting_removed: sentence('你已被移出会议「{title}」'),
  meeting_accepted: sentence('{participantName} 已确认参加会议「{title}」'),
  meeting_declined: withReason('{participantName} 婉拒了会议「{title}」'),
  meeting_feedback: (params) => (params.reason ? meetingRemark : meetingOpinion)(params),
  meeting_minutes_ready: sentence('会议「{title}」的纪要草稿已生成，请查看并发布'),
  meeting_minutes_published: sentence('会议「{title}」的纪要已发布，点击查看'),
  meeting_task_assigned: sentence('{hostName} 在会议「{meetingTitle}」后给你分派了任务「{title}」'),

  project_task_assigned: sentence('{managerName} 在协同空间「{projectName}」中给你分派了任务「{title}」'),
  project_task_executed: sentence(
    '数字员工「{executorName}」已完成协同空间「{projectName}」的任务「{title}」，等待你验收',
  ),
  project_task_blocked: withReason('协同空间「{projectName}」的任务「{title}」执行受阻'),

  approval_submitted: sentence('{applicantName} 提交了「{title}」，等待你审批'),
  approval_cc: sentence('「{title}」已抄送给你（{progress}）'),
  approval_approved: sentence('你的申请「{title}」已通过'),
  approval_rejected: withReason('你的申请「{title}」被{actorName}拒绝', { actorName: '审批人' }),
  approval_withdrawn: sentence('{applicantName} 撤销了申请「{title}」'),
  approval_revoked: sentence('{applicantName} 撤回了已通过的申请「{title}」'),
  approval_transferred: sentence('{actorName} 将「{title}」的审批转交给你'),
  approval_urged: sentence('{applicantName} 催办：「{title}」等待你审批'),
  approval_step_done: sentence('{actorName} 已{decision}「{title}」，{progress}'),
});
