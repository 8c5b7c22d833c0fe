import type { Person } from '../../enterprise';
import { dayAfter, dayOf } from '../../moments';
import { takenBy } from '../../schedule/schedules';
import type { Site } from '../../site';
import { today } from '../../words/calendar';
import { spanOf, type Time } from '../../words/times';
import { dayText } from '../../words/wording';
import { type Asked, othersOf } from '../topic';
import { entriesIn, hoursOf, type Span } from './calendar';

const OFFICE_HOURS: [opens: string, closes: string] = ['09:00', '18:00'];

/** The times at which none of some people has anything else to do. */
function gapsIn({ startAt, endAt }: Span, site: Site, people: Person[]): Span[] {
  const gaps: Span[] = [];
  let freeFrom = startAt;
  const entries = people.flatMap((person) => entriesIn({ startAt, endAt }, site, person).map(takenBy));
  for (const busy of entries.sort((a, b) => a.startAt.localeCompare(b.startAt))) {
    if (busy.startAt > freeFrom) gaps.push({ startAt: freeFrom, endAt: busy.startAt });
    if (busy.endAt > freeFrom) freeFrom = busy.endAt;
  }
  return freeFrom < endAt ? [...gaps, { startAt: freeFrom, endAt }] : gaps;
}

function namesOf(people: Person[], { person, tell }: Asked): string {
  const names = people.map((one) => (one === person ? tell('你', 'you') : one.name));
  const verb = names.length > 1 || people[0] === person ? 'are' : 'is';
  return tell(names.join('、'), `${names.join(', ')} ${verb}`);
}

/** When people are free within office hours, on one day or on each working day of several. */
function freeOn(
  question: Asked,
  people: Person[],
  { day = today(), lastDay = day, from, to, minutes = 0 }: Partial<Time>,
) {
  const { site, tell } = question;
  const names = namesOf(people, question);
  const count = (Date.parse(lastDay) - Date.parse(day)) / 86_400_000 + 1;
  const days = Array.from({ length: count }, (_, index) => dayAfter(day, index));
  const workdays = days.filter((one) => one >= today() && ![0, 6].includes(new Date(one).getUTCDay()));
  const lines = (workdays.length ? workdays : days).map((one) => {
    const isLong = ({ startAt, endAt }: Span) => Date.parse(endAt) - Date.parse(startAt) >= minutes * 60_000;
    const all = gapsIn(spanOf({ day: one, from, to }, OFFICE_HOURS), site, people);
    const long = all.filter(isLong);
    const gaps = (long.length ? long : all).map(hoursOf);
    const when = dayText(one, tell);
    if (!gaps.length) return tell(`${when} ${names}没有空。`, `${when}: ${names} busy all the time.`);
    if (!long.length)
      return tell(
        `${when} ${names}只有这些时间有空：${gaps.join('、')}。`,
        `${when}: ${names} free only ${gaps.join(', ')}.`,
      );
    return tell(`${when} ${names}有空的时间：${gaps.join('、')}。`, `${when}: ${names} free ${gaps.join(', ')}.`);
  });
  return lines.join('\n\n');
}

const TOGETHER = /都|一起|和我|我们?和|\b(both|all|together|we|us|me and|and me|and i)\b/;

/** Who is free at a time; whether some people are, and if not, when else on that day; or when they are. */
export function whoIsFree(question: Asked): string {
  const { site, person, people, words, time, tell } = question;
  const span = spanOf(time, OFFICE_HOURS);
  const when = `${dayText(dayOf(span.startAt), tell)} ${hoursOf(span)}`;
  const tellFree = (free: Person[]) =>
    tell(`${when} ${namesOf(free, question)}有空。`, `${when}: ${namesOf(free, question)} free.`);
  if (!people.length && /谁|哪个|哪些人|哪位|大家|\b(who|anyone|anybody|everyone|everybody)\b/.test(words)) {
    const free = othersOf(question).filter((one) => !entriesIn(span, site, one).length);
    return free.length ? tellFree(free) : tell(`${when} 大家都有安排。`, `${when}: everybody is busy.`);
  }
  const isWithMe = !people.length || (TOGETHER.test(words) && /我|\b(i|me|we|us)\b/.test(words));
  const all = isWithMe ? [person, ...people] : people;
  const answers = (TOGETHER.test(words) ? [all] : all.map((one) => [one])).map((group) => {
    if (!time.from || time.isVague) return freeOn(question, group, time);
    if (group.every((one) => !entriesIn(span, site, one).length)) return tellFree(group);
    const names = namesOf(group, question);
    const busy = tell(`${when} ${names}有安排。`, `${when}: ${names} busy.`);
    return `${busy}\n\n${freeOn(question, group, { day: time.day, minutes: time.minutes })}`;
  });
  return answers.join('\n\n');
}
