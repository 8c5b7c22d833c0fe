import { Talks } from '../../chats/talks';
import { dayOf, now } from '../../moments';
import { isOver } from '../../tasks/task-rules';
import { Tasks } from '../../tasks/tasks';
import { type Reply, report, reportInEnglish } from '../replies';
import { spanOf } from '../times';
import { dateText, link, listed, several } from '../wording';
import type { Question } from './question';

/** What a person still has to do: everything, what is late, or what is due until a day. */
export function tasksDue({ site, person, words, time, tell }: Question): string {
  const isAboutLate = /逾期|过期|延误|拖延|\b(late|overdue|behind)\b/i.test(words);
  const until = isAboutLate ? now() : time.day ? spanOf(time).endAt : '~';
  const due = site
    .of(Tasks)
    .of(person)
    .filter((task) => task.assigneeId === person.id && !isOver(task) && task.status !== 'pending_acceptance')
    .filter(({ plannedEndAt }) => plannedEndAt <= until)
    .sort((a, b) => a.plannedEndAt.localeCompare(b.plannedEndAt));
  const day = time.day && !isAboutLate ? dateText(dayOf(until), tell) : '';
  const [before, by] = day ? [`${day}前，`, ` by ${day}`] : ['', ''];
  if (isAboutLate && !due.length) return tell('你没有逾期的任务。', 'None of your tasks is late.');
  if (!due.length) return tell(`${before}你没有要完成的任务。`, `You have no task to finish${by}.`);
  const head = isAboutLate
    ? tell(`你有 ${due.length} 项任务已逾期：`, `You are late with ${several(due.length, 'task')}:`)
    : tell(`${before}你有 ${due.length} 项任务要完成：`, `You have ${several(due.length, 'task')} to finish${by}:`);
  const lines = due.map(({ id, title, plannedEndAt, overdue }) => {
    const end = dateText(dayOf(plannedEndAt), tell);
    const late = overdue ? tell('，已逾期', ', late') : '';
    return link(title, `/work/tasks?focus=${id}`) + tell(`，${end}截止${late}`, `, due ${end}${late}`);
  });
  return listed(head, lines);
}

/** What others have written and one hasn't read yet. */
export function whatCame({ site, person, tell }: Question): string {
  const talks = site.of(Talks);
  const unread = talks
    .listed(person.id)
    .filter((talk) => talk.type !== 'assistant' && talks.unreadCount(talk, person.id) > 0)
    .map((talk) => talks.entryFor(talk, person.id))
    .sort((a, b) => b.lastMessageAt!.localeCompare(a.lastMessageAt!));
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

/** How far the work is in which a person takes part: what is due next. */
export function progress({ site, person, tell }: Question): Reply {
  const rows = site
    .of(Tasks)
    .of(person)
    .filter((task) => !isOver(task) && !task.overdue)
    .sort((a, b) => a.plannedEndAt.localeCompare(b.plannedEndAt))
    .slice(0, 4)
    .map(({ id, title, assigneeName, progressPercent, plannedEndAt }) => [
      link(title, `/work/tasks?focus=${id}`),
      assigneeName,
      `${progressPercent}%`,
      dateText(dayOf(plannedEndAt), tell),
    ]);
  return tell(report, reportInEnglish)(rows);
}
