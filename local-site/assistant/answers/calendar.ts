import type { ScheduleDto } from '@/contracts/schedules';
import type { Person } from '../../enterprise';
import { isInvited, Meetings } from '../../meetings/meetings';
import { dayOf, momentOf, now } from '../../moments';
import type { Site } from '../../site';
import { bestOf, peopleIn } from '../../words/names';
import { namesNothing, othersOf, type Question, spokenOf } from '../../words/question';
import { spanOf, today } from '../../words/times';
import { dateText, dayText, link, listed, several } from '../../words/wording';
import { whoIsFree } from './availability';
import { entriesIn, hoursOf, type Span } from './entries';

function entryText(item: ScheduleDto, { tell }: Question): string {
  const { id, title, allDay, location, sourceMeetingId } = item;
  const address = sourceMeetingId ? `/meetings?focus=${sourceMeetingId}` : `/work/schedule?focus=${id}`;
  const place = location ? tell(`，${location}`, `, ${location}`) : '';
  return `${allDay ? tell('全天', 'All day') : hoursOf(item)} ${link(title, address)}${place}`;
}

const whatIsNamedIn = (words: string, items: ScheduleDto[]): boolean =>
  bestOf(items, words, ({ title }) => title).length > 0;

const isIn = (site: Site, meetingId: string | null, person: Person): boolean =>
  site
    .of(Meetings)
    .of(person)
    .some(({ id }) => id === meetingId);

/** What stands in one's calendar on a day, or on several. Of colleagues one only learns when they are free. */
export function calendar(question: Question): string | undefined {
  const { site, person, words, time, tell } = question;
  const isOwn = /我|\b(i|my|(?<!(show|tell|give) )me|we)\b/i.test(words);
  const { named, rest } = peopleIn(time.rest, othersOf(question));
  if (!isOwn && named.length) return whoIsFree(question);
  // What names one of them asks something else about it.
  if (!time.day && whatIsNamedIn(rest, [...whatIsAhead(question), ...heldMeetings(question)])) return undefined;
  const { lastDay = time.day ?? today() } = time;
  // Of this week, only what is left of it.
  const day =
    [time.day ?? lastDay, today()]
      .filter((one) => one <= lastDay)
      .sort()
      .at(-1) ?? lastDay;
  const items = entriesIn(spanOf({ ...time, day }), site, person).filter(
    ({ sourceMeetingId }) => !named.length || named.every((one) => isIn(site, sourceMeetingId, one)),
  );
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
