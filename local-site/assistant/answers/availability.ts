import type { Person } from '../../enterprise';
import { dayOf } from '../../moments';
import type { Site } from '../../site';
import { peopleIn } from '../../words/names';
import { othersOf, type Question } from '../../words/question';
import { dayAfter, spanOf, type Time, today } from '../../words/times';
import { dayText } from '../../words/wording';
import { entriesIn, hoursOf, type Span } from './entries';

const OFFICE_HOURS: [opens: string, closes: string] = ['09:00', '18:00'];

/** The times at which none of some people has anything else to do. */
function gapsIn({ startAt, endAt }: Span, site: Site, people: Person[]): Span[] {
  const gaps: Span[] = [];
  let freeFrom = startAt;
  const entries = people.flatMap((person) => entriesIn({ startAt, endAt }, site, person));
  for (const busy of entries.sort((a, b) => a.startAt.localeCompare(b.startAt))) {
    if (busy.startAt > freeFrom) gaps.push({ startAt: freeFrom, endAt: busy.startAt });
    if (busy.endAt > freeFrom) freeFrom = busy.endAt;
  }
  return freeFrom < endAt ? [...gaps, { startAt: freeFrom, endAt }] : gaps;
}

/** Who has nothing else to do at a time. */
function freeColleagues(question: Question, span: Span): string {
  const { site, tell } = question;
  const when = `${dayText(dayOf(span.startAt), tell)} ${hoursOf(span)}`;
  const free = othersOf(question).filter((one) => !entriesIn(span, site, one).length);
  const names = free.map(({ name }) => name);
  if (!free.length) return tell(`${when} 大家都有安排。`, `${when}: everybody is busy.`);
  return tell(
    `${when} 有空的同事：${names.join('、')}。`,
    `${when}: ${names.join(', ')} ${names.length > 1 ? 'are' : 'is'} free.`,
  );
}

function namesOf(people: Person[], { person, tell }: Question): string {
  const names = people.map((one) => (one === person ? tell('你', 'you') : one.name));
  const verb = names.length > 1 || people[0] === person ? 'are' : 'is';
  return tell(names.join('和'), `${names.join(' and ')} ${verb}`);
}

/** When people are free within office hours, on one day or on each working day of several. */
function freeOn(question: Question, people: Person[], { day = today(), lastDay = day, from, to }: Partial<Time>) {
  const { site, tell } = question;
  const names = namesOf(people, question);
  const days = Array.from({ length: (Date.parse(lastDay) - Date.parse(day)) / 86_400_000 + 1 }, (_, index) =>
    dayAfter(day, index),
  );
  const isWorkday = (one: string) => one >= today() && ![0, 6].includes(new Date(one).getUTCDay());
  return (days.length > 1 ? days.filter(isWorkday) : days)
    .map((one) => {
      const gaps = gapsIn(spanOf({ day: one, from, to }, OFFICE_HOURS), site, people).map(hoursOf);
      const when = dayText(one, tell);
      if (!gaps.length) return tell(`${when} ${names}没有空。`, `${when}: ${names} busy all the time.`);
      return tell(`${when} ${names}有空的时间：${gaps.join('、')}。`, `${when}: ${names} free ${gaps.join(', ')}.`);
    })
    .join('\n\n');
}

/** Whether people are free at a time, and when else on that day; or when they are free. */
function freeTimes(question: Question, people: Person[]): string {
  const { site, time, tell } = question;
  if (!time.from || time.isVague) return freeOn(question, people, time);
  const span = spanOf(time);
  const when = `${dayText(dayOf(span.startAt), tell)} ${hoursOf(span)}`;
  const names = namesOf(people, question);
  if (people.every((one) => !entriesIn(span, site, one).length))
    return tell(`${when} ${names}有空。`, `${when}: ${names} free.`);
  const busy = tell(`${when} ${names}有安排。`, `${when}: ${names} busy.`);
  return `${busy}\n\n${freeOn(question, people, { day: time.day })}`;
}

const TOGETHER = /都|一起|和我|我们?和|\b(both|all|together|we|us|me and|and me|and i)\b/i;

export function whoIsFree(question: Question): string {
  const { person, words, time } = question;
  const { named } = peopleIn(words, othersOf(question));
  if (!named.length && /谁|哪些人|哪位|\b(who|anyone|anybody)\b/i.test(words))
    return freeColleagues(question, spanOf(time, OFFICE_HOURS));
  if (!named.length) return freeTimes(question, [person]);
  if (!TOGETHER.test(words)) return named.map((one) => freeTimes(question, [one])).join('\n\n');
  const isWithMe = /我|\b(i|me|we|us)\b/i.test(words);
  return freeTimes(question, isWithMe ? [person, ...named] : named);
}
