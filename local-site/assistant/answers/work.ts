import { type Talk, Talks } from '../../chats/talks';
import { dayOf, now } from '../../moments';
import { dueText, progressText, summary } from '../../spaces/standing';
import { TaskRequests } from '../../tasks/task-requests';
import { isOver } from '../../tasks/task-rules';
import { Tasks } from '../../tasks/tasks';
import { bestOf, peopleIn } from '../../words/names';
import type { Question } from '../../words/question';
import { spanOf } from '../../words/times';
import { dateText, link, listed, several } from '../../words/wording';
import { type Reply, report, reportInEnglish } from '../replies';

type SeenTask = ReturnType<Tasks['of']>[number];

/** What isn't done yet of all that a person has to do with, by its end. */
export const openTasksOf = ({ site, person }: Question) =>
  site
    .of(Tasks)
    .of(person)
    .filter((task) => !isOver(task))
    .sort((a, b) => a.plannedEndAt.localeCompare(b.plannedEndAt));

export function taskText(task: SeenTask, { person, tell }: Question): string {
  const { id, title, assigneeId, assigneeName } = task;
  const name = assigneeId === person.id ? '' : tell(`：${assigneeName}`, `: ${assigneeName}`);
  return link(title, `/work/tasks?focus=${id}`) + name + dueText(task, tell);
}

/** What colleagues have to do, as far as the person has to do with it. */
export function tasksOfOthers(question: Question): string | undefined {
  const { site, person, words, tell } = question;
  const others = site.enterprise.people.filter((one) => one !== person);
  const { named } = peopleIn(words, others);
  const isMeant =
    named.length > 0 || /别人|同事|[派交分]给|\b(others|colleagues|gave|given|assigned|delegated)\b/i.test(words);
  if (!isMeant) return undefined;
  const isTheirs = ({ initiatorId, assigneeId }: Pick<SeenTask, 'initiatorId' | 'assigneeId'>) =>
    named.length ? named.some(({ id }) => id === assigneeId) : initiatorId === person.id && assigneeId !== person.id;
  const requests = site.of(TaskRequests).openOf(person).filter(isTheirs);
  const lines = [
    ...openTasksOf(question)
      .filter(isTheirs)
      .map((task) => taskText(task, question)),
    ...requests.map(({ id, title, assigneeName }) => {
      const name = link(title, `/work/tasks?tab=requests&focus=${id}`);
      return tell(`${name}：${assigneeName}，还没有接受`, `${name}: ${assigneeName}, not accepted yet`);
    }),
  ];
  return lines.length
    ? listed(tell('他们手上和你有关的任务：', 'What they have to do, as far as it concerns you:'), lines)
    : tell('他们现在没有和你有关的任务。', 'They have no open task that concerns you.');
}

/** What a person still has to do: everything, what is late, or what is due until a day. */
export function tasksDue(question: Question): string {
  const { person, words, time, tell } = question;
  const isAboutLate = /逾期|过期|延误|拖|\b(late|overdue|behind)\b/i.test(words);
  const until = isAboutLate ? now() : time.day ? spanOf(time).endAt : '~';
  const due = openTasksOf(question).filter(
    ({ assigneeId, status, plannedEndAt }) =>
      assigneeId === person.id && status !== 'pending_acceptance' && plannedEndAt <= until,
  );
  const day = time.day && !isAboutLate ? dateText(dayOf(until), tell) : '';
  const [before, by] = day ? [`${day}前，`, ` by ${day}`] : ['', ''];
  if (isAboutLate && !due.length) return tell('你没有逾期的任务。', 'None of your tasks is late.');
  if (!due.length) return tell(`${before}你没有要完成的任务。`, `You have no task to finish${by}.`);
  const head = isAboutLate
    ? tell(`你有 ${due.length} 项任务已逾期：`, `You are late with ${several(due.length, 'task')}:`)
    : tell(`${before}你有 ${due.length} 项任务要完成：`, `You have ${several(due.length, 'task')} to finish${by}:`);
  return listed(
    head,
    due.map((task) => taskText(task, question)),
  );
}

/** The space in which a person takes part and which they name. */
function spaceIn({ site, person, words }: Question): Talk | undefined {
  const spaces = site
    .of(Talks)
    .of(person.id)
    .filter(({ projectId }) => projectId);
  return bestOf(spaces, words, ({ title }) => title ?? '')[0];
}

export function whoLeads(question: Question): string | undefined {
  const { site, tell } = question;
  const space = spaceIn(question);
  if (!space?.ownerId) return undefined;
  const { name: owner } = site.enterprise.personOf(space.ownerId);
  const name = link(space.title ?? '', `/projects/${space.projectId}`);
  return tell(`${name}由${owner}负责。`, `${owner} leads ${name}.`);
}

/** How far the work is in which a person takes part: what is due next. */
export function progress(question: Question): Reply | string {
  const { site, tell } = question;
  const space = spaceIn(question);
  const tasks = space ? site.of(Tasks).inSpace(space.projectId!) : [];
  if (space && tasks.length) {
    const open = tasks.filter((task) => !isOver(task)).map((task) => progressText(task, tell));
    return listed(summary(link(space.title ?? '', `/projects/${space.projectId}`), tasks, tell), open);
  }
  const rows = openTasksOf(question)
    .filter(({ overdue }) => !overdue)
    .slice(0, 4)
    .map(({ id, title, assigneeName, progressPercent, plannedEndAt }) => [
      link(title, `/work/tasks?focus=${id}`),
      assigneeName,
      `${progressPercent}%`,
      dateText(dayOf(plannedEndAt), tell),
    ]);
  return tell(report, reportInEnglish)(rows);
}
