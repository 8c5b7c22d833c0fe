import { PENDING_COPY, type PendingItemDto } from '@/contracts/cards';
import { type Talk, Talks } from '../../chats/talks';
import { Pending } from '../../pending/pending';
import type { Tell } from '../../words/language';
import { link, listed, several } from '../../words/wording';
import type { Asked } from '../topic';

/** Where one decides on each kind, and what that is called in English. */
const DECISIONS: Record<string, [address: string, english: string]> = {
  task: ['/work/tasks?focus=', 'Finished task to check'],
  task_request: ['/work/tasks?tab=requests&focus=', 'Task request'],
  meeting: ['/meetings?focus=', 'Feedback on a meeting'],
  meeting_invitation: ['/meetings?focus=', 'Invitation'],
  approval: ['/approvals?focus=', 'Approval'],
  project_question: ['/projects/', 'Question from a project manager'],
};

function decisionText({ objectType, objectId, templateKey, params }: PendingItemDto, tell: Tell): string {
  const [address, english] = DECISIONS[objectType] ?? [undefined, params.typeName];
  const title = String(params.title ?? params.question);
  const words = tell(PENDING_COPY[templateKey]!(params), `${english}: ${title}`);
  return address ? words.replace(title, () => link(title, `${address}${params.projectId ?? objectId}`)) : words;
}

/** What waits for the person's decision; with the word for them, only the approvals. */
export function whatWaits({ site, person, words, tell }: Asked): string {
  const kinds = /批|\bapprov/.test(words) ? ['approval', 'app_task'] : undefined;
  const waiting = site.of(Pending).of(person);
  const meant = waiting.filter(({ objectType }) => kinds?.includes(objectType) ?? true);
  const lines = meant.map((item) => decisionText(item, tell));
  return lines.length
    ? listed(tell(`有 ${lines.length} 项等你决定：`, `${several(lines.length, 'thing')} waiting for you:`), lines)
    : tell('没有等你决定的事。', 'Nothing is waiting for you.');
}

/** What others have written and one hasn't read yet. */
export function whatCame({ site, person, tell }: Asked): string {
  const talks = site.of(Talks);
  const isUnread = (talk: Talk) => talk.type !== 'assistant' && talks.unreadCount(talk, person.id) > 0;
  const entries = talks.listed(person.id).filter(isUnread);
  const unread = entries.map((talk) => talks.entryFor(talk, person.id));
  unread.sort((a, b) => b.lastMessageAt!.localeCompare(a.lastMessageAt!));
  if (!unread.length) return tell('没有新消息，你都看过了。', 'Nothing new: you have read everything.');
  const lines = unread.map(({ id, title, counterpart, unreadCount = 0, lastMessagePreview }) => {
    const count = tell(`${unreadCount} 条新消息`, several(unreadCount, 'new message'));
    const name = link(title ?? counterpart?.name ?? '', `/chat?c=${id}`);
    const words = lastMessagePreview?.replace(/[*`#]/g, '');
    return tell(`${name}，${count}：${words}`, `${name}, ${count}: ${words}`);
  });
  const head = tell(`有 ${unread.length} 个对话你还没有看：`, `${several(unread.length, 'chat')} with something new:`);
  return listed(head, lines);
}
