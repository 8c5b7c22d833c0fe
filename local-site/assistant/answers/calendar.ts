import type { ScheduleDto } from '@/contracts/schedules';
import type { Person } from '../../enterprise';
import { isInvited, Meetings } from '../../meetings/meetings';
import { dayOf, momentOf, now, timeOf } from '../../moments';
import { Schedules } from '../../schedule/schedules';
import type { Site } from '../../site';
import { bestOf, peopleIn } from '../names';
import { spanOf, today } from '../times';
import { dateText, dayText, link, listed, several } from '../wording';
import { namesNothing, type Question, spokenOf } from './question';

type Span = { startAt: string; endAt: string };

const OFFICE_HOURS: [opens: string, closes: string] = ['09:00', '18:00'];

const entriesIn = ({ startAt, endAt }: Span, site: Site, { id }: Person): ScheduleDto[] =>
  site
    .of(Schedules)
    .of(id)
    .filter((item) => item.status === 'active' && item.startAt < endAt && item.endAt > startAt);

const hoursOf = ({ startAt, endAt }: Span): string => `${timeOf(startAt)}–${timeOf(endAt)}`;

function entryText(item: ScheduleDto, { tell }: Question): string {
  const { id, title, allDay, location, sourceMeetingId } = item;
  const address = sourceMeetingId ? `/meetings?focus=${sourceMeetingId}` : `/work/schedule?focus=${id}`;
  const place = location ? tell(`，${location}`, `, ${location}`) : '';
  return `${allDay ? tell('全天', 'All day') : hoursOf(item)} ${link(title, address)}${place}`;
}

/** What stands in one's calendar on a day, or on several. Of colleagues one only learns when they are free. */
export function calendar(question: Question): string {
  const { site, person, words, time, tell } = question;
  const isOwn = /我|\b(i|my|me|we)\b/i.test(words);
  if (!isOwn && peopleIn(words, othersOf(question)).named.length) return whoIsFree(question);
  const { lastDay = time.day ?? today() } = time;
  // Of this week, only what is left of it.
  const day =
    [time.day ?? lastDay, today()]
      .filter((one) => one <= lastDay)
      .sort()
      .at(-1) ?? lastDay;
  const items = entriesIn(spanOf({ ...time, day }), site, person);
  const when = [...new Set([day, lastDay])].map((one) => dayText(one, tell)).join(' – ');
  if (!items.length) return tell(`${when}没有安排。`, `${when}: nothing on your calendar.`);
  // What began the evening before goes on after midnight.
  const isClear = ({ startAt }: Span) => day === lastDay && dayOf(startAt) === day;
  const dateOf = (item: Span) => (isClear(item) ? '' : `${dateText(dayOf(item.startAt), tell)} `);
  return listed(
    tell(`${when}有 ${items.length} 项安排：`, `${when}: ${several(items.length, 'thing')} on your calendar`),
    items.map((item) => dateOf(item) + entryText(item, question)),
  );
}

export const whatIsAhead = ({ site, person }: Question): ScheduleDto[] =>
  entriesIn({ startAt: now(), endAt: '~' }, site, person);

/** Those that are over, with their minutes; the last one first. */
export const heldMeetings = ({ site, person }: Question): ScheduleDto[] =>
  entriesIn({ startAt: '', endAt: now() }, site, person)
    .filter(({ sourceMeetingId }) => sourceMeetingId)
    .reverse();

export const whenText = (item: ScheduleDto, question: Question): string =>
  `${dayText(dayOf(item.startAt), question.tell)} ${entryText(item, question)}`;

/** When and where the next thing takes place, or what the question names, or what was just spoken of. */
export function whenIsIt(question: Question): string | undefined {
  const { talk, words, time } = question;
  const ahead = whatIsAhead(question);
  const isAboutMeeting = /会|\bmeeting\b/i.test(words);
  const isNext = /下一?[个场]|\bnext\b/i.test(words);
  const [item] = isNext
    ? ahead.filter(({ startAt, sourceMeetingId }) => startAt > now() && (sourceMeetingId || !isAboutMeeting))
    : namesNothing(time.rest)
      ? [spokenOf(talk, ahead)]
      : bestOf(ahead, time.rest, ({ title }) => title);
  return item && whenText(item, question);
}

export function greeting(question: Question): string {
  const { site, person, tell } = question;
  const rest = entriesIn({ startAt: now(), endAt: momentOf(`${today()}T23:59`) }, site, person);
  const next = rest.find(({ startAt }) => startAt > now());
  const ahead = next
    ? tell(`今天接下来是：${entryText(next, question)}。`, `Next today: ${entryText(next, question)}.`)
    : tell('今天没有别的安排了。', 'Nothing else is planned today.');
  return `${tell('你好！', 'Hello! ')}${ahead}[表情:hi]`;
}

/** Who takes part in a meeting. */
export function whoComes({ site, talk, person, time, tell }: Question): string | undefined {
  const ahead = site
    .of(Meetings)
    .of(person)
    .filter(({ status, endAt }) => status !== 'cancelled' && endAt > now());
  const [meeting] = namesNothing(time.rest) ? [spokenOf(talk, ahead)] : bestOf(ahead, time.rest, ({ title }) => title);
  if (!meeting) return undefined;
  const { id, title, hostName, participants } = meeting;
  const names = [hostName, ...participants.filter(isInvited).map(({ name }) => name)];
  const of = link(title, `/meetings?focus=${id}`);
  return tell(`${of}的参会人：${names.join('、')}。`, `${of}: ${names.join(', ')}.`);
}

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

const othersOf = ({ site, person }: Question): Person[] =>
  site.enterprise.people.filter((one) => one !== person && one.status === 'active');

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

/** Whether people are free at a time, and when else on that day; or when they are free on a day. */
function freeTimes(question: Question, people: Person[], span: Span): string {
  const { site, time, tell } = question;
  const day = dayText(dayOf(span.startAt), tell);
  const names = namesOf(people, question);
  const isExact = time.from && !time.isVague;
  if (isExact && people.every((one) => !entriesIn(span, site, one).length))
    return tell(`${day} ${hoursOf(span)} ${names}有空。`, `${day} ${hoursOf(span)}: ${names} free.`);
  const busy = isExact ? tell(`${hoursOf(span)} 有安排，`, `busy ${hoursOf(span)}, `) : '';
  const gaps = gapsIn(isExact ? spanOf({ day: time.day }, OFFICE_HOURS) : span, site, people).map(hoursOf);
  if (!gaps.length) return tell(`${day} ${names}没有空。`, `${day}: ${names} busy all the time.`);
  return tell(
    `${day} ${names}${busy}有空的时间：${gaps.join('、')}。`,
    `${day}: ${names} ${busy}free ${gaps.join(', ')}.`,
  );
}

const TOGETHER = /都|一起|和我|我们?和|\b(both|all|together|we|us|me and|and me|and i)\b/i;

export function whoIsFree(question: Question): string {
  const { person, words, time } = question;
  const { named } = peopleIn(words, othersOf(question));
  const span = spanOf(time, OFFICE_HOURS);
  if (!named.length && /谁|哪些人|哪位|\b(who|anyone|anybody)\b/i.test(words)) return freeColleagues(question, span);
  if (!named.length) return freeTimes(question, [person], span);
  if (!TOGETHER.test(words)) return named.map((one) => freeTimes(question, [one], span)).join('\n\n');
  const isWithMe = /我|\b(i|me|we|us)\b/i.test(words);
  return freeTimes(question, isWithMe ? [person, ...named] : named, span);
}
